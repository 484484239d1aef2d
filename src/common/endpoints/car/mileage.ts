import { command, type Envelope, type NewReply, query } from '../../endpoint'
import type { CostGroup } from '../costs/costModules'
import type { CostAttribution } from '../orders/detail'

/** A record's `status`; any other value means computed too. */
export const mileageStates = { recording: 1, ended: 2, computed: 3 } as const
/** The `status` of a new point. */
export const pointKinds = { via: 1, end: 2 } as const
/** The code of a refusal that the member has to acknowledge. */
export const reminderCode = '1001'

export interface MileagePoint {
  id: number
  placeStatus: 'start' | 'via' | 'end'
  placeName: string
  /** "longitude,latitude" */
  placeId: string
  createTime: string
  speedExceptionReason?: string
}

/** One trip in a private car. Amounts are yuan, distances kilometres. */
export interface MileageRecord {
  id: number
  status: number
  /** The `BusinessNo` of its travel application; empty or 0 for none. */
  tripApplyId?: string | number
  tripApplyName?: string
  scgyMileageDetailList?: MileagePoint[]
  time?: string
  startPlace?: string
  startTime?: string
  endPlace?: string
  endTime?: string
  drivingDistance?: number
  priceStandard?: number
  mileageFees?: number
  isContainTollFees?: number
  tollFees?: number
  allowanceAmount?: number
  isGenerateExpenses?: number
  /** 1: the enterprise pays `monthAmount` a month at most; `isExcess` when that has cut this record. */
  isLimitPrice?: number
  isExcess?: boolean
  monthAmount?: number
  costCenterList?: CostAttribution[]
  printUrl?: string
}

export interface MileageStart {
  userId: string
  enterpriseId?: number | ''
  jobNo: string
  memberName: string
  departmentName?: string
  costCenterListV2: CostGroup[]
  tripApplyId: string | number
  tripApplyName: string
  placeId: string
}

interface User { userId: string }
interface Trip { mileageId: number | string }

export const HaveMileage = query<User, NewReply<MileageRecord | null>>('scgy', 'mileage/haveMileage', 'get')
export const SelMileageById = query<Trip, NewReply<MileageRecord | null>>('scgy', 'mileage/selMileageById', 'get')
export const StartMileage = command<MileageStart, NewReply<MileageRecord>>('scgy', 'mileage/startMileage', 'post')
export const InsertMileageDetail = command<
  User & Trip & { placeId: string, status: number },
  Envelope
>('scgy', 'mileage/insertMileageDetail', 'get')
export const DelMilDetail = command<{ id: number }, Envelope>('scgy', 'mileage/delMilDetail', 'get')
export const UpdateMileage = command<MileageRecord, Envelope>('scgy', 'mileage/updateMileage', 'post')
export const ComputeMileage = command<User & Trip, Envelope>('scgy', 'mileage/computeMileage', 'get')
export const ResetMileage = command<Trip, Envelope>('scgy', 'mileage/resetMileage', 'get')
export const UpdateTollFees = command<Trip & { tollFees: number }, Envelope>('scgy', 'mileage/updateTollFees', 'get')
export const MileageList = query<
  User & { pageNum: number, pageSize: number, status: '', isGenerateExpenses: number },
  NewReply<{ records?: MileageRecord[], total: number }>
>('scgy', 'mileage/mileageList', 'get')
/** Answers the print link. */
export const SaveMileageOrder = command<
  { mileageIds: (number | string)[] },
  NewReply<string | undefined>
>('scgy', 'mileage-order/saveMileageOrder', 'post')
/** `needTravel`: 0 no travel application is used, 1 it is optional, 2 required */
export const NeedTravelBusiness = query<
  { memberId: string, enterpriseId?: number | '' },
  NewReply<{ needTravel: number }>
>('scgy', 'mileage/needTravelBusiness', 'post')
export const GetRuleConfig = query<User, NewReply<{ rules?: string[], descriptions?: string[] }>>('scgy', 'mileage/getRuleConfig', 'get')
