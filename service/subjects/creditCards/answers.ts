import { cardGuarantee } from '../../../src/common/endpoints/hotel/bookingTypes'
import {
  DeleteCreditCard,
  GetBlongBankInfos,
  GetCreditCardPageInfos,
  type Guarantee,
  type SavedCard,
  SubmitCreditCard,
} from '../../../src/common/endpoints/payment/creditCards'
import { answer, ok, refuse } from '../../machinery/answer'
import { type World, worldPart } from '../../machinery/world'
import { fixedStay } from '../hotelOrders/fixed'
import { memberPart } from '../members/members'
import { people } from '../members/people'
import { fixing } from '../orders/fixing'
import { payOrder } from '../orders/life'
import { fixedOrders, noSuchOrder, ownOrder } from '../orders/orders'

const banks = ['中国工商银行', '中国农业银行', '中国银行', '中国建设银行', '交通银行', '招商银行', '浦发银行', '中信银行']
const byCreditCard = 3

const masked = (number: string) => number.slice(0, 4) + '*'.repeat(number.length - 8) + number.slice(-4)
const lastIdOf = worldPart(() => ({ id: 100 }))

/** No full number is kept. */
const cardsOf = memberPart((_, { person }): SavedCard[] => person === people.traveller
  ? [
      { CreditID: 11, BelongBank: '招商银行', CreditNumber: '4392********0018' },
      { CreditID: 12, BelongBank: '中国银行', CreditNumber: '5149********0026' },
    ]
  : [])

fixedOrders('to guarantee', (fix, world) => {
  const { ago, by } = fixing(world)
  fix('H20260024', { ...by('finance'), createdAt: ago(3), ...fixedStay(world, 321004, 9, 1, { payNode: cardGuarantee }) })
})

answer(GetBlongBankInfos, () => ok({ BlongBanks: banks.map(Name => ({ Name, Type: '信用卡' })) }))

answer(GetCreditCardPageInfos, (_, { world, member }) =>
  ok({ CreditCards: [...cardsOf(world, member)], Desc: '信用卡仅用于担保，房费请到店支付。未按时入住的，酒店将按取消规则扣款。' }))

answer(DeleteCreditCard, ({ CreditID }, { world, member }) => {
  const cards = cardsOf(world, member)
  const index = cards.findIndex(card => card.CreditID === CreditID)
  if (index < 0) return refuse('信用卡不存在')
  cards.splice(index, 1)
  return ok()
})

function objectionTo(world: World, cards: SavedCard[], { Id, CreditNumber, BelongBank, ValidDate, VeryfyCode }: Guarantee) {
  if (Id && cards.find(({ CreditID }) => CreditID === Id)?.CreditNumber !== CreditNumber) return '信用卡不存在，请重新选择'
  if (!Id && !(/^\d{16,19}$/.test(CreditNumber) && banks.includes(BelongBank))) return '信用卡号不正确'
  if (!(ValidDate >= world.clock.now().format('YYYY-MM'))) return '信用卡已过有效期'
  if (!/^\d{3}$/.test(VeryfyCode) || VeryfyCode === '000') return '银行验证未通过，请核对卡片信息'
}

answer(SubmitCreditCard, (guarantee, { world, member }) => {
  const { Id, OrderSerialNo, BelongBank, IsOften } = guarantee
  const order = ownOrder(world, member, OrderSerialNo, 'hotel')
  if (!order) return refuse(noSuchOrder)
  if (order.details.payNode !== cardGuarantee) return refuse('该订单无需担保')
  if (order.payment) return refuse('订单已担保，请勿重复提交')
  const cards = cardsOf(world, member)
  const objection = objectionTo(world, cards, guarantee) ?? payOrder(world, order, byCreditCard)
  if (objection) return refuse(objection)

  const CreditNumber = masked(guarantee.CreditNumber)
  const isKnown = Id || cards.some(card => card.CreditNumber === CreditNumber && card.BelongBank === BelongBank)
  if (IsOften && !isKnown) cards.push({ CreditID: ++lastIdOf(world).id, BelongBank, CreditNumber })
  return ok()
})
