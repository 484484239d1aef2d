import { type NewReply, query } from '../../endpoint'

export const costCenterCode = 'costCenter'
export const projectCenterCode = 'projectCenter'

/** A value of a cost field. A typed one has only its name. */
export interface CostItem {
  id?: number
  selectCode?: string
  selectName?: string
  /** Its department's place in the organisation. */
  selectExtend?: string
}

/** One traveller's line of a cost field. */
export interface CostLine {
  memberId: string
  memberName?: string
  items: CostItem[]
  canEdit?: boolean
  multiSelect?: boolean
  /** Entries of other departments are offered too. */
  otherDept?: boolean
  isRequire?: boolean
  /** 1: the user has chosen the cost centre. */
  centerType?: number
}

/** A field by which the enterprise attributes costs. */
export interface CostGroup {
  modelCode: string
  modelName: string
  /** Stands for the name in prompts. */
  placeholder?: string
  /** "input" is typed, anything else picked. */
  type: string
  /** Sent with the order, but not shown. */
  isHide?: boolean
  /** Absent or 1: each line bears its traveller's name. */
  veidoo?: number
  /** It applies to those who chose one of `valueDependencies` in one of these fields. */
  dependencies?: string[] | null
  valueDependencies?: string[] | null
  members: CostLine[]
}

export interface CostTrip {
  memberId?: string
  /** The traveller's travel application. */
  tripExternalId: string
  passengerId: number
  passengerName: string
  /** The codes that the user has chosen, with commas. */
  costCenterCode: string
}

/** As the service sends it, which may leave out what is empty. */
export type SentCostGroup = Omit<CostGroup, 'members'> & { members?: Partial<CostLine>[] }

export const queryEnterpriseBelongApi = query<
  { queryTripList: CostTrip[] },
  NewReply<{ belongInfos?: SentCostGroup[] | null }>
>('norvant-m-api', 'enterprise/trip/queryEnterpriseBelong', 'POST')

export interface CostItemSearch {
  name: string
  memberId: string
  modelCode: string
  otherDept: boolean
  tripExternalId: string
  currentIndex: number
  pageSize: number
  /** These come first. */
  selectedList: CostItem[]
}

export const queryEnterpriseBelongPageApi = query<
  CostItemSearch,
  NewReply<{ list?: CostItem[] | null, total?: number }>
>('norvant-m-api', 'enterprise/trip/queryEnterpriseBelongPage', 'POST')
