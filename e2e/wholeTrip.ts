// One business trip from the home page and back to it, by taps alone. The road walks it once, the bench five times.
import { expect as expectAtOnce, type Page } from '@playwright/test'
import { atRest, unfoldRoom } from './atRest'

const expect = expectAtOnce.configure({ timeout: 20_000 })

/** The traveller stands in the middle of Shanghai. */
export const whereabouts = { permissions: ['geolocation'], geolocation: { longitude: 121.4737, latitude: 31.2304 } }

const company = '听澜软件有限公司'
const purpose = '北京客户签约'
const hotel = 'Veldra酒店（北京三里屯店）'
const orders = { flight: 'F20269001', hotel: 'H20269002', car: 'C20269003' }

type Glance = (page: Page) => Promise<void>

function handsOn(page: Page, glance?: Glance) {
  type Name = string | RegExp
  const shown = (role: Parameters<Page['getByRole']>[0], name?: Name) =>
    page.getByRole(role, { name, exact: true }).filter({ visible: true }).last()
  return {
    page,
    shown,
    card: (no: string) => shown('article', `订单${no}`),
    async tap(...names: Name[]) {
      for (const name of names) {
        if (glance) await shown('button', name).waitFor().then(() => glance(page))
        await shown('button', name).tap()
      }
    },
    async pickDay(row: RegExp, day: number) {
      await shown('button', row).tap()
      await shown('option', `${day}日`).dispatchEvent('click')
      await atRest(page.getByRole('dialog'))
      await shown('button', '确定').tap()
      await expect(page.getByRole('dialog')).toBeHidden()
    },
    async type(texts: Record<string, string>) {
      for (const [name, text] of Object.entries(texts)) await shown('textbox', name).fill(text)
    },
    async see(...texts: Name[]) {
      for (const text of texts) await expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()
    },
    async seeButtons(...names: Name[]) {
      for (const name of names) await expect(shown('button', name)).toBeVisible()
    },
  }
}
type Hands = ReturnType<typeof handsOn>

/** Sets the service's clock, by which a ride moves. */
const turnClock = (page: Page, time: string) =>
  page.request.post(new URL('/desk/clock', page.url()).href, { data: { now: `2026-03-16T${time}` } })

async function apply({ tap, type, pickDay, see, shown }: Hands) {
  await tap('出差申请')
  await type({ 出差事由: purpose })
  await shown('radio', '往返').tap()
  await tap(/^出发城市/, '上海', /^到达城市/, '北京')
  await pickDay(/^开始时间/, 16)
  await pickDay(/^结束时间/, 19)
  await tap(/^开票单位/, company, '提交')
  await see('SQ20261001', '审批中', '孟舒')
  await tap('返回')
}

/** The dot comes with the one row that waits, and goes with the decision. */
async function pass({ page, tap, see, seeButtons }: Hands, row: RegExp, facts: string[], decision: string[]) {
  await tap('我的', '审批 有待审批')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await tap(row)
  await see(...facts)
  await tap(...decision)
  await expect(page.getByRole('button', { name: decision[0], exact: true })).toHaveCount(0)
  await see('审批通过')
  await tap('返回')
  await see('暂无单据')
  await seeButtons('审批')
  await tap('首页')
}

async function pay({ tap, see }: Hands, amount: string) {
  await see('支付金额', amount, '企业账户')
  await tap('确认支付')
  await see('支付成功')
  await tap('返回首页')
}

/** A search that was under the application before keeps it. */
async function chooseApplication({ tap, seeButtons }: Hands) {
  await tap(new RegExp(`选择出差单$|^${purpose}$`), `${purpose} 去预订`)
  await seeButtons(purpose, '北京')
}

async function bookFlight(hands: Hands) {
  const { tap, see, seeButtons, shown } = hands
  await tap('机票')
  await chooseApplication(hands)
  await tap('查询', /^3月17日/, /HU7604/)
  await shown('group', /￥620/).getByRole('button', { name: '订' }).tap()
  await seeButtons(new RegExp(`^出差单 ${purpose}`))
  await see('总金额 ￥690')
  await shown('checkbox', '同意协议').tap()
  await tap('提交订单')
  await pay(hands, '￥690')
}

async function bookHotel(hands: Hands) {
  const { tap, see, seeButtons, shown } = hands
  await tap('酒店')
  await chooseApplication(hands)
  await tap(/^03月16日/, /^3月17日/, /^3月19日/)
  await see('共2晚')
  await tap('查 询', new RegExp(`^${hotel}`))
  const room = shown('listitem', '大床房')
  await unfoldRoom(room)
  await room.getByRole('listitem', { name: '标准价' }).getByRole('button', { name: /订/ }).last().tap()
  await seeButtons(new RegExp(`^出差单 ${purpose}`), '优惠券 -￥40')
  await see('30分钟内确认', '自付198元')
  await shown('radio', '公司支付').tap()
  await tap(/^超规原因/)
  await shown('radio', '临近客户公司').tap()
  await tap('确认')
  await see('孟舒', '总金额 ￥1358')
  await tap('提交订单')
  await see('待审批', orders.hotel, '￥1358', '30分钟内确认')
  await tap('回首页')
}

async function ride(hands: Hands) {
  const { page, tap, type, see, seeButtons } = hands
  await tap('用车')
  await seeButtons(/号 上车/)
  await tap('您的目的地')
  await type({ 您在哪儿下车: '虹桥' })
  await tap(/^虹桥国际机场 闵行区/, '完善差旅信息')
  await seeButtons(`出差申请 ${purpose}`)
  await tap('确认')
  await turnClock(page, '10:10:00')
  await tap('呼叫3种车型')
  await see('正在通知司机接单…')
  await turnClock(page, '10:12:00')
  await see('王师傅', '一口价￥49.1')
  await tap('立即支付')
  await pay(hands, '￥49.1')
}

async function payHotel(hands: Hands) {
  await hands.tap('行程')
  await expect(hands.card(orders.hotel)).toContainText('待支付')
  await hands.tap('去支付')
  await pay(hands, '￥1358')
}

async function lookBack({ page, tap, shown, seeButtons }: Hands) {
  await tap('行程')
  await expect(shown('region', '03月17日').getByRole('article')).toHaveText([/HU7604/, /三里屯店/])
  await shown('tab', '历史').tap()
  await expect(page.getByRole('article')).toHaveText([/已完成.*虹桥国际机场/, /已确认.*三里屯店/, /HU7604.*已出票/])
  await tap('我的')
  await seeButtons('￥2097.1 本月消费', '14 优惠券', '1329 我的积分')
  await tap('预算额度')
  await expect(shown('dialog')).toContainText(/已占用\s*￥2097.1\s*可用额度\s*￥5902.9/)
  await tap('关闭', '首页')
}

async function photographReceipt({ page, tap, pickDay, shown, seeButtons }: Hands) {
  await seeButtons('￥6514.42 未报销', '￥0 报销中')
  await tap('申请、报销', '发票识别')
  const picture = { name: 'receipt.png', mimeType: 'image/png', buffer: await page.screenshot() }
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), tap('智能拍票')])
  await camera.setFiles(picture)
  await expect(shown('textbox', '金额')).toHaveValue('468')
  await tap(/请选择费用类别/)
  await page.getByRole('dialog').getByText('住宿费').tap()
  await expect(page.getByRole('dialog')).toBeHidden()
  await pickDay(/^支付日期/, 16)
  await tap('保存')
}

async function claim({ tap, type, see, shown, seeButtons }: Hands) {
  await tap('￥6982.42 未报销', '选择')
  await shown('checkbox', /￥468/).tap()
  await tap('创建报销单', '差旅报销单', /^关联申请/, new RegExp(purpose))
  await type({ 报销描述: '北京签约差旅费' })
  await tap(/^付款单位/)
  await shown('radio', company).tap()
  await see('企业应付:￥468.00')
  await tap('提交')
  await see('BX20261002', 'SQ20261001', '审批中')
  await tap('返回')
  await see('我的账本')
  await expect(shown('button', /￥468/)).toHaveCount(0)
  await tap('返回')
  await seeButtons('￥6514.42 未报销', '￥468 报销中')
}

async function findClaimPaid({ tap, seeButtons }: Hands) {
  await tap('历史单据', '查看已完成单据')
  await seeButtons(/审批通过.*北京签约差旅费/)
  await tap('返回')
  await seeButtons('￥6514.42 未报销', '￥0 报销中')
}

async function requestInvoice({ tap, type, see, shown }: Hands) {
  await tap('我的', '申请发票', '开票申请')
  await shown('checkbox', /^全选/).tap()
  await see('3张订单 共2097.1元')
  await tap('下一步', /^发票抬头/, '新增发票抬头', /^类型/)
  await shown('radio', '公司').tap()
  await type({ 抬头: company, 税号: '91310000MA1K001031' })
  await tap('保存', new RegExp(`^${company} 税号`), /^配送地址/, '新增配送地址')
  await type({ 收件人: '前台', 手机号: '13800000101', 详细地址: '王府井大街1号' })
  await tap(/所在地区/, '确定', '保存', /^前台 北京市/, '提交')
  await see('发票快递费', '￥12')
  await tap('确认支付')
  await see('开票中', '￥1358元', '￥690元', '￥49.1元', '含3张订单')
  await tap('返回')
  await see('暂无订单数据', '0张订单 共0元')
  await tap('返回', '开票历史')
  await expect(shown('listitem')).toContainText(/开票中/)
  await tap('返回')
  await see('发票帮助')
  await tap('返回', '首页')
}

/** Both are on their home pages, in a world in which it is 16 March 2026, ten o'clock, and nothing has happened yet. */
export async function walkWholeTrip(travellersPage: Page, approversPage: Page, beforeTap?: Glance) {
  const [traveller, approver] = [handsOn(travellersPage, beforeTap), handsOn(approversPage, beforeTap)]
  await apply(traveller)
  await pass(approver, new RegExp(`秦朗.*${purpose}.*4天`), ['SQ20261001', '2026-03-19'], ['通过', '确认'])
  await bookFlight(traveller)
  await bookHotel(traveller)
  await ride(traveller)
  await traveller.tap('行程')
  await expect(traveller.card(orders.hotel)).toContainText('待审批')
  await traveller.tap('首页')
  await pass(approver, new RegExp(`共2晚.*${orders.hotel} ￥1358`), ['临近客户公司', '出差单信息'], ['审批通过', '确定'])
  await payHotel(traveller)
  await lookBack(traveller)
  await photographReceipt(traveller)
  await claim(traveller)
  await pass(approver, /北京签约差旅费.*￥468/, ['BX20261002', '企业应付'], ['通过', '确认'])
  await findClaimPaid(traveller)
  await requestInvoice(traveller)
}
