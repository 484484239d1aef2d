import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, pages, pressBack } from '@/kit/page'
import { GetSettings } from '@/common/settings'
import { cardModes, chosenCard } from '@/mixins/hotel/guarantee/cardChoice'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { enterPage, ok, openGiven, reloadPage, startService } from '../../../service/testing'
import { BankListPage } from './allBank/BankListPage'
import { CreditCardGuaranteePage } from './creditCard/CreditCardGuaranteePage'
import { CreditCardReplacePage } from './hotelReplace/CreditCardReplacePage'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

const orderPage = '/pages/order/hotelOrderDetail/hotelOrderDetail?orderNo=H20260024'
const holder = { CVV2Code: '123', haveCardName: '陈一鸣', certificateNum: '31010119900101103X' }
const newCard = { selCreditCardName: '交通银行', selCreditCardNum: '6222520000000034', ...holder }

async function open(member: 'finance' | 'traveller') {
  service.signIn(member)
  const page = openGiven(guaranteedOrder, { serialNo: 'H20260024', productType: 1 }, CreditCardGuaranteePage)
  await page.fire('load')
  await page.fire('show')
  return page
}

async function openCards() {
  const cards = enterPage(CreditCardReplacePage)
  await cards.fire('load')
  return cards
}

test('a new card guarantees the order; what was typed survives the side pages and is never stored', async () => {
  const page = await open('finance')
  Object.assign(page, newCard, { selCreditCardName: '', currentDate: '2030-07' })
  page.toBanks()
  enterPage(BankListPage).choose('交通银行')
  await page.fire('show')
  await Promise.all([page.submitGuarantee(), page.submitGuarantee()])
  expect(service.sent('SubmitCreditCard')).toEqual([{
    Id: 0,
    ProductType: 1,
    OrderSerialNo: 'H20260024',
    CreditNumber: newCard.selCreditCardNum,
    BelongBank: '交通银行',
    ValidDate: '2030-07',
    HolderName: newCard.haveCardName,
    IdType: 0,
    IdNumber: newCard.certificateNum,
    VeryfyCode: newCard.CVV2Code,
    IsOften: true,
    IsTravelBussiness: 1,
  }])
  expect(JSON.stringify(GetSettings())).not.toContain('62225')
  expect((await open('finance')).selCreditCardNum).toBe('6222********0034')
})

test.each([
  [{ selCreditCardName: '' }, '请选择银行'],
  [{ selCreditCardNum: '622252000000003' }, '信用卡号长度不能小于16位'],
  [{ currentDate: '' }, '请选择卡有效期'],
  [{ CVV2Code: '' }, 'CVV2码不能小于3位'],
  [{ CVV2Code: 'abc' }, 'CVV2码必须是数字'],
  [{ haveCardName: ' ' }, '持卡人姓名不能为空'],
  [{ certificateNum: '' }, '证件号码不能为空'],
  [{ certificateNum: '31010119900101103' }, '身份证号码为18位数字'],
])('%j is refused', async (fault, message) => {
  const page = await open('finance')
  await Object.assign(page, newCard, fault).submitGuarantee()
  expect([dialogs.toast?.title, service.calls('SubmitCreditCard')]).toEqual([message, []])
})

test('the card on the screen is the one that is sent, also after it was chosen, deleted or given up', async () => {
  const page = await open('traveller')
  async function sentId() {
    await page.fire('show')
    service.answerNext('SubmitCreditCard', ok())
    await Object.assign(page, holder).submitGuarantee()
    // Back from the order.
    pages.pop()
    return service.calls('SubmitCreditCard').at(-1)!.body.Id
  }
  expect(await sentId()).toBe(11)

  page.toCards()
  let cards = await openCards()
  cards.choose(cards.creditCardsArr![1])
  expect(await sentId()).toBe(12)

  page.toCards()
  cards = await openCards()
  await cards.deleteCard(cards.creditCardsArr![1]!)
  expect(await sentId()).toBe(11)

  page.toCards()
  cards = await openCards()
  await cards.deleteCard(cards.creditCardsArr![0]!)
  await page.fire('show')
  expect(page).toMatchObject({ selCreditCardName: '', selCreditCardNum: '', haveCardName: '陈一鸣' })
  Object.assign(page, newCard)
  expect(await sentId()).toBe(0)
})

test('the card in use stays when another one is deleted, also where the list writes ids as texts', async () => {
  const page = await open('traveller')
  page.toCards()
  const CreditCards = ['10', '11', '12'].map(CreditID => ({ CreditID, BelongBank: '招商银行', CreditNumber: '6225' }))
  service.answerNext('GetCreditCardPageInfos', ok({ CreditCards }))
  const cards = await openCards()
  service.answerNext('DeleteCreditCard', ok())
  service.failNext('GetCreditCardPageInfos')
  await cards.deleteCard(cards.creditCardsArr![2]!)
  await page.fire('show')
  expect([cards.creditCardsArr!.length, page.CreditID]).toEqual([2, 11])
})

test('the card that is chosen after the app had ended on the list is the one that shows', async () => {
  const page = await open('traveller')
  page.toCards()
  const { page: again, loaded } = reloadPage(page, CreditCardGuaranteePage, () => {
    chosenCard.give({ bul: cardModes.saved, CreditID: 12, Name: '中国银行', Number: '5149********0026' }, currentPage())
  })
  await loaded
  expect([again.CreditID, again.selCreditCardNum]).toEqual([12, '5149********0026'])
})

test('without the service\'s time the phone\'s gives the expiry, and the way back leads to the order', async () => {
  service.failNext('GetSystemTime')
  expect((await open('finance')).currentDate).toMatch(/^\d{4}-\d\d$/)
  await pressBack()
  expect(addressOf(currentPage()!)).toBe(orderPage)
})
