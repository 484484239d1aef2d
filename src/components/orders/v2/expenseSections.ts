import type { FeeDetail, FeeRow, FeeSection } from '@/mixins/orders/feeDetail'

/** "￥-30" would be hard to read. */
const yuan = (amount: FeeRow['price'] = 0) => `￥${amount}`.replace('￥-', '-￥')

function amountOf({ value, night, count, price }: FeeRow) {
  return value || [night, count, yuan(price)].filter(Boolean).join(' × ')
}

const sumOf = ({ total }: FeeSection) => total ? `共 ${yuan(total)}` : ''
const sumAlways = ({ total }: FeeSection) => total === '' ? '' : `共 ${yuan(total)}`

/** In their order; a section without a rule of its own shows its sum when it has one, and each row's count and price. */
const sections: { name: keyof FeeDetail, sum?: typeof sumOf, amount?: typeof amountOf }[] = [
  { name: 'insuranceInfo', sum: sumAlways },
  { name: 'pack' },
  { name: 'insurance' },
  { name: 'insuranceExpense', sum: sumAlways },
  { name: 'change' },
  { name: 'refund' },
  {
    name: 'points',
    sum: ({ total }) => total ? `积分${total}` : '',
    amount: ({ itemType, point, price }) => itemType === 1 ? `${point || 0}分(${yuan(price)})` : '',
  },
  { name: 'coupon', amount: ({ value, price }) => value || yuan(price) },
]

/** As texts: the main section, and the others that have rows. */
export function expenseSections(detail: FeeDetail) {
  const main: FeeSection = { typeName: detail.priceTypeName, total: detail.priceValue, items: detail.prices }
  return [{ name: 'prices' as const }, ...sections].flatMap(({ name, sum = sumOf, amount = amountOf }: typeof sections[number]) => {
    const section = name === 'prices' ? main : detail[name] as FeeSection | undefined
    if (!section || !(section.items?.length || (section === main && main.typeName))) return []
    const explains = name === 'pack' || name === 'coupon'
    return {
      name,
      head: { title: section.typeName, amount: sum(section), description: explains ? section.description : '' },
      rows: (section.items ?? []).map(row => ({ title: row.name, amount: amount(row), description: explains ? row.description : '' })),
    }
  })
}
