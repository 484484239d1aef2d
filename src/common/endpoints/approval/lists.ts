import { type NoParams, query, type Reply, untyped } from '../../endpoint'

export const GetToDoApproveListSummary = query<
  NoParams,
  Reply<{ DataCount: number }>
>('common', 'api/TravelApprovalManager/GetToDoApproveListSummary')

export const GetApproveOrderList = untyped('common', 'api/TravelApprovalManager/GetApproveOrderList')
export const GetApproverOrderNum = untyped('b2b', 'Customer/GetApproverOrderNum')
