import type { PageAddress } from '@/kit/page'
import { reactive, ref } from 'vue'
import { showModal } from '@/kit/dialogs'
import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { wordOf } from '@/common/endpoint'
import { confirmOverSelfPay, type MealVerdict, waimaiValidateStandard } from '@/common/endpoints/meals/takeout'
import { ValidateOutPayToken } from '@/common/endpoints/payment/outPay'
import { lend } from '@/common/members/loan'
import { removeQueryParamFromUrl } from '@/common/utils/StaticUtil'
import { weChatAuthorization } from '@/common/utils/weChatAuthorization'
import { GetResultState, getSettings, Post, setSettings } from '../app'
import { alertDialog } from '../widgets'
import type { Surroundings } from './surroundings'

declare module '@/common/settings' {
  interface Settings {
    /** An outside pay request while its user is away at WeChat's authorisation, and what WeChat must hand back. */
    payToken?: string
    payOrderNo?: string
    payState?: string
  }
}

const [car, takeout] = [7, 10]

/** Hands a user whom an outside party sends back on to the cashier. These parties write the legacy percent coding of `escape`. */
export function OnlinePayPage({ href, userAgent, app, replace, back, leave }: Surroundings) {
  const step = ref<'waiting' | 'telling' | 'failed'>('waiting')
  const { search } = new URL(href)
  const parameter = (name: string) => unescape(search.match(new RegExp(`[?&]${name}=([^&]*)`, 'i'))?.[1] ?? '')

  let isOutPay = !!parameter('token')

  // ---- ways on

  /** Without a setting, the app lies two folders above this page. */
  const site = (deployment.webSiteUrl || new URL('../..', href).href).replace(/\/$/, '')
  const onSite = (address: string) => replace(`${site}/#${address}`)

  function goTo(address: PageAddress, how: 'redirectTo' | 'reLaunch' = 'redirectTo') {
    if (app) return app(how, address)
    onSite(withQuery(address, { isoutpay: isOutPay ? 1 : undefined }))
  }

  const toCashier = (productType: number, serialNo = '', clientId = '') =>
    goTo(`/pages/payment/pay/pay?productType=${productType}&serialNo=${escape(serialNo)}${clientId && `&clientId=${escape(clientId)}`}`)

  const toPayMeal = ({ journeyChanged, orderSerialNo = '' }: MealVerdict) => journeyChanged
    ? goTo(`/components/overStandard?productType=${takeout}&serialNo=${escape(orderSerialNo)}&isjourney=1`)
    : toCashier(takeout, orderSerialNo)

  const takeoutHome = '/pages/takeOutFood/index'
  const toTakeoutHome = () => app ? app('redirectTo', takeoutHome) : onSite(takeoutHome)

  async function tell(content = '', title = '', leave: () => unknown = back) {
    step.value = 'telling'
    await alertDialog(title, content)
    await leave()
  }

  async function answered<Answer>(asking: Promise<Answer | undefined>) {
    return await asking ?? Promise.reject(new Error('No reply'))
  }

  // ---- entry

  async function start() {
    try {
      await enter()
    }
    catch {
      step.value = 'failed'
    }
  }

  function enter() {
    const [token, orderNo, code] = [parameter('token'), parameter('orderNo'), parameter('code')]
    if (app || !((token && orderNo) || code)) return route(parameter('data_encode'))
    if (!/micromessenger/i.test(userAgent) || /wxwork/i.test(userAgent)) return route(orderNo, token)
    return code ? returnFromWeChat(code) : leaveForWeChat(orderNo, token)
  }

  function leaveForWeChat(payOrderNo: string, payToken: string) {
    // The token waits here: WeChat has no use for it.
    const { state, address } = weChatAuthorization(removeQueryParamFromUrl(href, 'token'))
    setSettings({ WXCode: '', payToken, payOrderNo, payState: state })
    replace(address)
  }

  function returnFromWeChat(WXCode: string) {
    const { payToken, payOrderNo, payState } = getSettings()
    if (!payToken || !payOrderNo || payState !== parameter('state')) return tell('支付信息已失效，请返回后重新发起支付')
    setSettings({ WXCode, payToken: '', payOrderNo: '', payState: '' })
    isOutPay = true
    return route(payOrderNo, payToken)
  }

  function route(orderNo: string, token = '') {
    const backlogintoken = parameter('backlogintoken')
    if (backlogintoken) return goTo(withQuery('/pages/index2.0/start', { backlogintoken }), 'reLaunch')
    if (token) return validateToken(orderNo, token)
    if (parameter('productType') === String(takeout)) return checkMeal()
    // The points mall leads back with nothing to pay.
    if (!orderNo) return leave()
    return toCashier(car, orderNo, parameter('client_id'))
  }

  async function validateToken(OrderSerialNo: string, PayValidateToken: string) {
    const reply = await answered(Post(ValidateOutPayToken, { PayValidateToken, OrderSerialNo }))
    if (!GetResultState(reply)) return tell(wordOf(reply))
    const { MemberId, Token } = reply
    setSettings({ htOrderDetailUrl: reply.OrderDetailUrl ?? '' })
    lend({ lender: { MemberId, Token }, orderNos: [reply.OrderSerialNo] })
    return toCashier(reply.Product, reply.OrderSerialNo)
  }

  // ---- a meal at its checkout

  async function checkMeal() {
    const reply = await answered(Post(waimaiValidateStandard, { encodeVal: parameter('val') }))
    if (!GetResultState(reply)) return tell(wordOf(reply), '', reply.data?.isBackWaiMaiHomePage ? toTakeoutHome : back)
    const verdict = reply.data
    if (!verdict.isCanPay) return goTo('/pages/order3.0/triplist')
    if (!verdict.isBookable) return tell(verdict.bookOverMsg, verdict.bookMsg)
    return verdict.isOver && verdict.isSelfPay ? offerSelfPay(verdict) : toPayMeal(verdict)
  }

  async function offerSelfPay(verdict: MealVerdict) {
    const { orderSerialNo = '', bookMsg, bookOverMsg: content = '' } = verdict
    const reply = await answered(Post(confirmOverSelfPay, { isSelfPaid: true, orderSerialNo }))
    if (!GetResultState(reply)) return tell(wordOf(reply))
    step.value = 'telling'
    const { confirm } = await showModal({ title: bookMsg || '提示', content, showCancel: true, cancelText: '返回', confirmText: '继续支付' })
    return confirm ? toPayMeal(verdict) : back()
  }

  return reactive({ step, start, goBack: back })
}
