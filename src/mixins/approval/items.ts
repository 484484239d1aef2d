import { asDay, timesWithWords } from '@/common/calendar/date'
import type { ApprovalItem } from '@/common/endpoints/approval/lists'
import { priceText, toFen } from '@/common/utils/money'

/** 11 is a hotel order, 210 a subsidy report. */
export const keyOf = ({ ApprovalOrderType, ProductType }: ApprovalItem) => `${ApprovalOrderType}${ProductType}`

/** An order that is changed after its approval needs another one, under the same number. */
export const idOf = ({ OrderSerialNo, TravelBusinessId }: ApprovalItem) => [OrderSerialNo, TravelBusinessId].join()

type Line = [label: string, field: keyof ApprovalItem, unit?: string]

interface Layout {
  icon: string
  /** The words after an order's start and end. */
  times?: [start: string, end: string]
  secondName?: boolean
  /** The field that puts "抢票" beside the title. */
  formatKey?: keyof ApprovalItem
  hidesPrice?: boolean
  items: Line[]
}
export type ItemMap = Partial<Record<string, Layout>>

const order: Line[] = [['下单人', 'BookUserName'], ['订单号', 'OrderSerialNo']]
const bill = (description: string, amount: Line): Line[] => [[description, 'ProductDesc'], amount, ['所在部门', 'DepartmentName']]
const reimbursed: Line = ['报销金额', 'ReimbursementAmount', '元']

export const ITEM_MAP = {
  11: { icon: 'icon-[tabler--building-skyscraper]', items: order },
  15: { icon: 'icon-[tabler--plane]', times: ['起飞', '抵达'], secondName: true, items: order },
  16: { icon: 'icon-[tabler--train]', times: ['出发', '抵达'], formatKey: 'IsGrabOrder', items: order },
  17: { icon: 'icon-[tabler--car]', times: ['出发', '到达'], items: order },
  21: { icon: 'icon-[tabler--briefcase]', items: bill('出差事由', ['出差天数', 'TravelDays', '天']) },
  22: { icon: 'icon-[tabler--file-text]', items: bill('申请描述', ['消费金额', 'ConsumptionAmount', '元']) },
  23: { icon: 'icon-[tabler--cash]', items: bill('借款描述', ['借款金额', 'LoanAmount', '元']) },
  24: { icon: 'icon-[tabler--receipt-yuan]', items: bill('报销描述', reimbursed) },
  25: { icon: 'icon-[tabler--receipt]', items: bill('报销描述', reimbursed) },
  27: { icon: 'icon-[tabler--credit-card-pay]', items: bill('付款描述', ['付款金额', 'LoanAmount', '元']) },
  29: { icon: 'icon-[tabler--credit-card-refund]', items: bill('还款描述', ['还款金额', 'RepaymentAmount', '元']) },
  210: { icon: 'icon-[tabler--report-money]', items: [['报备月份', 'ReportMonth', '月'], reimbursed, ['单据号', 'OrderSerialNo']] },
} satisfies ItemMap

/** For a list that draws every item: what it shows of a kind that it does not know. */
export const plainLayouts: ItemMap = {
  1: { icon: '', items: order },
  2: { icon: '', hidesPrice: true, items: [['', 'ProductDesc'], ['所在部门', 'DepartmentName']] },
}

export interface ItemFace {
  icon?: string
  name?: string
  secondName?: string
  badge?: string
  date?: string
  tag: string
  lines: string[]
  price?: string
  status: string
}

function describe(item: ApprovalItem, { times }: Layout) {
  if (!times && item.ProductType !== 1) return []
  const [start, end] = times ?? ['入住', '离店']
  const text = timesWithWords(times ? 'MM-DD HH:mm' : 'MM-DD', [item.TravelDateStart, start], [item.TravelDateEnd, end])
  const nights = !times && item.Nights ? `共${item.Nights}晚` : ''
  return text || nights ? [`${text} ${nights}`.trim()] : []
}

/** What a row shows. Without a layout that is its tag, price and state alone. */
export function faceOf(item: ApprovalItem, itemMap: ItemMap): ItemFace {
  const layout = itemMap[keyOf(item)] ?? itemMap[item.ApprovalOrderType]
  const bare = {
    tag: item.ProductName,
    lines: [],
    price: toFen(item.TotalPrice) && !layout?.hidesPrice ? priceText(item.TotalPrice) : undefined,
    status: item.OrderStatusDesc,
  }
  if (!layout) return bare

  const { icon, secondName, formatKey, items } = layout
  const lines = items.map(([label, field, unit = '']) => {
    const value = item[field] ?? ''
    return `${label && `${label}：`}${value === '' ? '--' : `${value}${unit}`}`
  })
  if (item.ApprovalOrderType === 2) return { ...bare, icon, name: item.BookUserName, date: asDay(item.CreateTime), lines }
  return {
    ...bare,
    icon,
    name: item.ProductName,
    secondName: secondName ? item.SecondProductName : undefined,
    badge: formatKey && item[formatKey] ? '抢票' : undefined,
    tag: '差旅订单',
    lines: [...describe(item, layout), ...lines],
  }
}
