import { asTime, dateHelper } from '@/common/calendar/date'
import type { KindFields } from '@/common/endpoints/bills/costs'
import { toFen, toYuan } from '@/common/utils/money'

const trainSitList = ['无座', '一等座', '二等座', '特等座', '商务座', '二等卧', '动卧', '高级动卧', '硬座', '软卧', '包厢硬卧', '高级软卧']
const flySitList = ['经济舱', '商务舱', '头等舱']
export const reasonList = ['加班餐', '聚餐', '工作餐', '其它'].map((text, index) => ({ value: index + 1, text }))
export const otherReason = 4

export type DateField = 'CheckInDepartDate' | 'LeaveDate'

/** A line of the form; `missing` is what the user reads when he leaves it empty. */
export type Line = { label: string, placeholder?: string, missing: string } & (
  | { is: 'text', field: 'StayDepartArea' | 'ArriveArea' | 'TravelerName' | 'GuestName' }
  | { is: 'date', field: DateField }
  | { is: 'figure', field: 'StayDays' | 'Price' }
  | { is: 'seat', field: 'SeatsClass', titles: string[] }
  | { is: 'reason', field: 'SpecificReasonDesc' }
)

/** What is typed stays in the record of its kind; some kinds share one. */
export function blankRecords() {
  const route = { StayDepartArea: '', ArriveArea: '', CheckInDepartDate: '' }
  const ticket = { ...route, SeatsIndex: -1, SeatsClass: '', TravelerName: '' }
  return {
    hotelCostData: { StayDepartArea: '', CheckInDepartDate: '', LeaveDate: '', StayDays: '', Price: 0 } as KindFields,
    trainCostData: { ...ticket } as KindFields,
    flyCostData: { ...ticket } as KindFields,
    carOrTollCostData: route as KindFields,
    moreComonCostData: { CheckInDepartDate: '' } as KindFields,
    EntertainmentCostData: { GuestName: '', CheckInDepartDate: '' } as KindFields,
    WelfareCostData: { SpecificReason: 0, SpecificReasonDesc: '', CheckInDepartDate: '' } as KindFields,
  }
}

export interface Kind {
  record: keyof ReturnType<typeof blankRecords>
  lines: Line[]
  /** The paper of which it needs pictures. */
  proof?: string
}

const date = (label = '日期', placeholder = '请选择出行日期'): Line =>
  ({ is: 'date', field: 'CheckInDepartDate', label, placeholder, missing: '请选择日期!' })

const places: Line[] = [
  { is: 'text', field: 'StayDepartArea', label: '出发地', placeholder: '请填写出发地', missing: '请输入出发地!' },
  { is: 'text', field: 'ArriveArea', label: '目的地', placeholder: '请填写目的地', missing: '请输入目的地!' },
]

const ticket = (label: string, titles: string[]): Line[] => [
  ...places,
  date('出行日期'),
  { is: 'seat', field: 'SeatsClass', titles, label, placeholder: `请选择${label}`, missing: `请选择${label}!` },
  { is: 'text', field: 'TravelerName', label: '姓名', placeholder: '请填写姓名', missing: '请输入姓名!' },
]

/** Also the form of a cost without a category. */
export const dateOnly: Kind = { record: 'moreComonCostData', lines: [date()] }

/** By `ExplicitypeName`. */
export const kinds: Partial<Record<string, Kind>> = {
  Hotel: {
    record: 'hotelCostData',
    lines: [
      { is: 'text', field: 'StayDepartArea', label: '住宿城市', placeholder: '请填写住宿城市', missing: '请输入住宿城市' },
      { is: 'date', field: 'CheckInDepartDate', label: '入住日期', placeholder: '请选择入住日期', missing: '请选择入住日期!' },
      { is: 'date', field: 'LeaveDate', label: '离店日期', placeholder: '请选择离店日期', missing: '请选择离店日期!' },
      { is: 'figure', field: 'StayDays', label: '住宿天数', missing: '请输入住宿天数!' },
      { is: 'figure', field: 'Price', label: '单价', missing: '请输入单价!' },
    ],
  },
  Train: { record: 'trainCostData', lines: ticket('座席', trainSitList) },
  Flight: { record: 'flyCostData', lines: ticket('舱等', flySitList) },
  Car: { record: 'carOrTollCostData', lines: [...places, date('出行日期')] },
  Toll: { record: 'carOrTollCostData', lines: [...places, date()] },
  Subway: dateOnly,
  GasolineCoupon: dateOnly,
  Taxi: dateOnly,
  Other: dateOnly,
  Postage: dateOnly,
  DiDi: { ...dateOnly, proof: '滴滴行程单' },
  Asset: { ...dateOnly, proof: '固资请购单' },
  Entertainment: {
    record: 'EntertainmentCostData',
    lines: [{ is: 'text', field: 'GuestName', label: '客户名称', placeholder: '请填写姓名', missing: '请输入名称!' }, date()],
  },
  Welfare: {
    record: 'WelfareCostData',
    lines: [
      { is: 'reason', field: 'SpecificReasonDesc', label: '具体事由', placeholder: '请填写具体事由(必填)', missing: '请输入用餐事由!' },
      date('日期', '请选择日期'),
    ],
  },
}

export function isFilled(line: Line, record: KindFields) {
  if (line.is === 'seat') return record.SeatsIndex! >= 0
  return !!record[line.field] || (line.is === 'reason' && record.SpecificReason !== otherReason)
}

/** Only the last reason is put into words. */
export const sentRecord = (record: KindFields): KindFields =>
  'SpecificReason' in record && record.SpecificReason !== otherReason ? { ...record, SpecificReasonDesc: '' } : record

/** The day just chosen gives way, so that the stay lasts a night at least. */
export function stayDate({ CheckInDepartDate: checkIn, LeaveDate: leave }: KindFields, field: DateField, day: string) {
  if (field === 'LeaveDate') return checkIn && day <= checkIn ? dateHelper.add(checkIn, 1) : day
  return leave && day >= leave ? dateHelper.add(leave, -1) : day
}

export function stayFigures({ CheckInDepartDate, LeaveDate }: KindFields, amount: string) {
  const StayDays = CheckInDepartDate && LeaveDate ? asTime(LeaveDate).diff(CheckInDepartDate, 'day') : 0
  return { StayDays, Price: StayDays > 0 ? toYuan(toFen(amount) / StayDays).toFixed(2) : 0 }
}
