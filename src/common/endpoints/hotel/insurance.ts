import { command, type Envelope, query, type Reply } from '../../endpoint'

export interface HotelInsurance {
  /** 20 insured, 30 may be claimed, 60 claimed, 70 proof is missing, 80 refused, 90 and 100 granted */
  Status: number
  StatusFormat: string
  /** The link beside the status. */
  ButtomName?: string
  PolicyNo?: string
  FailReason?: string
  /** The insurer's word on a claim. */
  Reply?: string
  /** Yuan for one policy. */
  Premium: number
}

export interface InsuranceClaim {
  /** 51 and 52 pending, 55 refused, any other granted */
  Status: number
  Title: string
  Description?: string
  /** The insurer's reply. */
  Replay?: string
  MoneyDescription?: string
  IsPay?: boolean
  Stuffs?: string[]
}

interface OfOrder {
  OrderSerialNo: string
}

interface Material extends OfOrder {
  /** Addresses of pictures: those of the order, then those of its fees. */
  Stuffs: string[]
}

export const GetInsuranceDetail = query<OfOrder, Reply<HotelInsurance>>('hotel', 'api/hotel/insurance/GetInsuranceDetail')
export const GetProcessDetail = query<OfOrder, Reply<InsuranceClaim>>('hotel', 'api/hotel/insurance/GetClaimDetail')
export const ApplyForCompensation = command<Material, Envelope>('hotel', 'api/hotel/insurance/CreateClaimInsurance')
export const ApplyForSupply = command<Material, Envelope>('hotel', 'api/hotel/insurance/UpdateClaimInsurance')
