import { command, type Envelope, untyped } from '../../endpoint'

export const RechargeOffline = command<
  { PayeeType: 3, Account: string, RechargePrice: string, RechargeRecordType: 1 },
  Envelope
>('b2b', 'Customer/RechargeOffline')

export const GetRechargeTips = untyped('b2b', 'Customer/GetRechargeTips')
