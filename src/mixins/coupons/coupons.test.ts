import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, openPage, pages, type Query } from '@/kit/page'
import { getIndexPageUrl } from '@/common/app'
import { GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { Login } from '@/common/endpoints/signIn/login'
import { GetSettings } from '@/common/settings'
import { pickerPage } from '@/mixins/pickers/picker'
import { people } from '../../../service/subjects/members/people'
import { signOnCodesOf } from '../../../service/subjects/signIn/signOnCodes'
import { enterPage, leaveSettings, refuse, startService } from '../../../service/testing'
import { type ChosenCoupon, couponPage, noCoupon, setCouponItem } from './chosenCoupon'
import { CouponHistoryPage } from './couponHistory'
import { type ListedCoupon, mayUse } from './couponList'
import { CouponChoicePage, MyCouponPage } from './couponPages'
import { pageRows, sheetRows } from './couponRules'

const { address } = GetMyCouponList
let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  leaveSettings({ bookingMethod: 0 })
})

async function open(query: Query = {}, logic = CouponChoicePage) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}
/** Opens the coupons from an order's form, which then holds what is chosen. */
async function openForOrder(query: Query, held?: ChosenCoupon) {
  const taken = vi.fn()
  const form = openPage(() => ({ ask: pickerPage(couponPage, 'coupon', taken) }))
  form.ask(held, { productType: '1', ...query })
  const page = enterPage(CouponChoicePage)
  await page.fire('load')
  async function chosen() {
    await form.fire('show')
    return setCouponItem(taken.mock.lastCall![0])
  }
  return { page, chosen }
}
interface Listing { list: { rows: ListedCoupon[] } }
const ids = ({ list }: Listing, which: (coupon: ListedCoupon) => unknown = () => true) => list.rows.filter(which).map(one => one.CouponId)
const withId = ({ list }: Listing, id: number) => list.rows.find(({ CouponId }) => CouponId === id)!

test.each<[Query, boolean, number[], number[]]>([
  [{ totalPrice: '300' }, false, [102], [101, 102, 103, 107]],
  [{ totalPrice: '300' }, true, [], [101, 102, 103, 107]],
  [{ totalPrice: '300', couponId: '101' }, true, [101], [101, 102, 103, 107]],
  [{ totalPrice: '299', couponId: '101' }, false, [], [102, 103, 107]],
  [{ totalPrice: '300', memberOrPactType: '2' }, false, [102], [101, 102, 107]],
])('an order %o, none wanted: %s → chosen %o, usable %o', async (query, wantsNone, chosen, usable) => {
  const stay = { arrivalDate: '2030-01-01', departureDate: '2030-01-02' }
  const { page } = await openForOrder({ ...stay, ...query }, wantsNone ? noCoupon : undefined)
  expect([ids(page, ({ IsSelect }) => IsSelect), ids(page, one => mayUse(one, page.memberOrPactType))]).toEqual([chosen, usable])
})

test('the choice goes back once, and reads the same however often it is read', async () => {
  const { page, chosen } = await openForOrder({ totalPrice: '400', policyId: 'p1', canUseSupplierCoupon: '1' })
  const below = pages.at(-2)
  expect(service.calls(address)[0]!.body).toMatchObject({ PolicyId: 'p1', IsCanUseSupplierCoupon: true, IsTravelBussiness: 0 })
  page.checkItem(withId(page, 101))
  page.buttonEvent()
  const RuleInfo = { RuleDetails: { MinimumCharge: 300 } }
  expect(currentPage()).toBe(below)
  const coupon = await chosen()
  expect(coupon).toMatchObject({ Id: 101, Name: '满300减50', Price: 50, IncrementType: 15, isCustomerCheck: 0, RuleInfo })
  expect(setCouponItem(coupon)).toEqual(coupon)

  const again = await openForOrder({})
  again.page.buttonEvent()
  expect(await again.chosen()).toMatchObject({ Id: 0, IsNoCheck: 1 })
})

test('a late tab shows nothing in the next one, and a failed page is asked for again', async () => {
  const arrive = service.slow(address)
  const page = openPage(CouponChoicePage)
  const loading = page.fire('load')
  await page.tabClick(0)
  arrive()
  await loading
  expect(ids(page, ({ CouponId }) => CouponId < 200)).toHaveLength(10)

  service.failNext(address)
  await page.fire('reachBottom')
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
  await page.fire('reachBottom')
  await page.fire('reachBottom')
  expect([new Set(ids(page)).size, service.calls(address).length, withId(page, 101).IsVaild]).toEqual([12, 4, true])

  service.answerNext(address, refuse('系统维护中'))
  await page.tabClick(1)
  expect([page.list.rows, page.list.failure]).toEqual([[], '系统维护中'])
})

test.each([
  [102, '/pages/product3.0/hotel/index/index?isPrivate=1', '/pages/product2.0/lineIndex?productType=1&istravelbussiness=0'],
  [109, '/pages/product3.0/integratedTraffic/index?isPrivate=1', '/pages/product2.0/lineIndex?productType=5&istravelbussiness=0'],
  [111, '/pages/product3.0/car/index/index?isPrivate=1', '/pages/product2.0/lineIndex?productType=7&istravelbussiness=0'],
  [110, '/pages/product3.0/integratedTraffic/index?productType=6&isPrivate=1', 'home'],
  [107, 'home', 'home'],
])('personal coupon %i of the list leads to %s, on the older page to %s', async (id, ...entries) => {
  for (const [index, logic] of [CouponChoicePage, MyCouponPage].entries()) {
    const page = await open({ loginType: '3' }, logic)
    page.checkItem(withId(page, id))
    await vi.waitFor(() => expect(addressOf(currentPage()!)).toBe(entries[index]!.replace('home', getIndexPageUrl())))
  }
  expect(GetSettings().hotelCouponFilter).toBe(id === 102 ? '12_1' : undefined)
})

test('a business coupon is spent on a business search', async () => {
  const page = await open()
  page.checkItem(withId(page, 202))
  expect(addressOf(currentPage()!)).toBe('/pages/product3.0/hotel/index/index')
})

test('a coupon\'s filter stays with the search that it has opened', async () => {
  const page = await open({ loginType: '3' })
  page.checkItem(withId(page, 102))
  expect(GetSettings().hotelCouponFilter).toBe('12_1')
  navigateBack()
  expect(GetSettings().hotelCouponFilter).toBeUndefined()
})

test('a link lists the personal coupons of whom its code signs in, and none for a dead code', async () => {
  const page = await open({ TmpAuthCode: signOnCodesOf(service.world).issue(people.approver.phone) })
  expect([GetSettings().MemberName, page.tab, ids(page)[0]]).toEqual(['林晓', 0, 101])
  await open({ TmpAuthCode: 'spent' })
  expect(service.calls(address)).toHaveLength(1)
})

test('a link without a reply lists and offers nothing of whoever was signed in before, until it is loaded again', async () => {
  service.failNext(Login.address)
  const page = await open({ TmpAuthCode: signOnCodesOf(service.world).issue(people.approver.phone) })
  expect([page.list.rows, page.list.status, page.buttonCount, service.calls(address)]).toEqual([[], 'more', '', []])
  await page.next()
  expect([GetSettings().MemberName, ids(page)[0], page.buttonCount]).toEqual(['林晓', 101, '优惠券历史'])
})

test('the history lists the used, then the expired', async () => {
  const page = openPage(CouponHistoryPage)
  await page.fire('load')
  expect(ids(page)).toEqual([121])
  void page.tabClick(3)
  await vi.waitFor(() => expect([ids(page), page.noDataMsg]).toEqual([[122], '您暂无已过期优惠券']))
})

test('sheet and page tell the rules', () => {
  const told = (rows: ReturnType<typeof pageRows>) => rows.map(({ label, lines }) => label + lines.join('|'))
  const dated = { Amount: 8, CouponType: 1, StartDate: '2025-01-01T00:00:00', EndDate: '2025-06-30T23:59:59', UsedRules: '甲\r\n乙\n丙\r丁' }
  expect(told(sheetRows(dated, 1))).toEqual(['优惠券金额:8%', '开始时间:2025-01-01', '结束时间:2025-06-30', '使用规则:甲|乙|丙|丁'])
  for (const EndDate of [null, '0001-01-01T00:00:00']) expect(told(sheetRows({ Amount: 8, EndDate }, 32))).toEqual(['时间限制:长期有效'])
  expect(told(sheetRows({ Amount: 8, EndDate: '不详' }, 32))).toEqual([])
  expect(told(pageRows({ Amount: 8, EndDate: '不详', ProductLines: '机票' }))).toEqual(['优惠券金额：8元', '时间限制：长期有效', '可用业务线：机票'])
  expect(told(pageRows({ Amount: 8, CouponType: 1 }))[0]).toBe('优惠券金额：8%')
})
