import { untyped } from '../../endpoint'

export const GetRechargeTips = untyped('b2b', 'Customer/GetRechargeTips')
export const RechargeOffline = untyped('b2b', 'Customer/RechargeOffline')
