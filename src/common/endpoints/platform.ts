import { endpoint, type NewReply } from '../endpoint'

/** Modules that an enterprise can have. */
export const costBillBusinessId = 131
export const compensationBusinessId = 32
/** Rides in one's own car that the enterprise pays for. */
export const scgyBusinessId = 35

/** Takes the bare list of modules. */
export const getBusinessStatusByBusinessIdsApi = endpoint<number[], NewReply<{ businessId: number, openStatus: number }[]>>('platform', 'pc-businessopenrecord/getBusinessStatusByBusinessIds', 'post')
