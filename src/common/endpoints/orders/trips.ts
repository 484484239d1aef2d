import { type NoParams, query, type Reply, untyped } from '../../endpoint'

export const getReadFlagApi = query<NoParams, Reply<number | null>>('common', 'api/order/GetReadFlag', 'POST')

export const getTripListApi = untyped('common', 'api/order/GetTripList', 'POST')
export const updateReadFlagApi = untyped('common', 'api/order/UpdateReadFlag', 'POST')
export const getSearchTripListApi = untyped('common', 'api/order/GetSearchTripList', 'POST')
