import { reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateBack, navigateTo, onLoad } from '@/kit/page'
import type { RailAccountReply } from '@/common/endpoints/train/account12306'
import { Check12306Passenger as checkEndpoint } from '@/common/endpoints/train/booking'
import type { RailCheck } from '@/common/endpoints/train/bookingTypes'
import { agrees, Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Word } from '@/mixins/orderForm/verdicts'
import { personKey } from '@/mixins/travellers/person'
import { fetch12306Account, validateLastTrainOrderUserType } from '@/mixins/travellers/railAccount'
import { ownAccount } from '../handOver'
import { railAccountsPage, railSmsPage } from '../rail/handOver'
import type { TrainOrder } from './trainOrder'
import { asTicketHolder } from './trains'

function wordOf({ CheckLevel, NewCheckResult: Message, FormartDesc, CheckCode, CheckCodeShowMessage }: RailCheck): Word {
  const Pass12306 = CheckLevel === 0
  return { Pass12306, Error12306: !Pass12306, CheckPhone: !!CheckCode, CheckCodeShowMessage, FormartDesc, Message }
}

/** What the railway says of the booker's own account, and of the travellers in it. */
export function railChecksMixin(kit: OrderFormKit, order: TrainOrder) {
  const state = reactive({
    /** The form is hidden until the account is known to be signed in. */
    isChecking12306: false,
    isLoginWanted: false,
  })

  onLoad((query) => {
    if (order.legs[0].TrainId && (kit.bookType === 1 || order.is12306Account)) void checkAccount(query.account12306 && order.account12306)
  })

  async function checkAccount(named?: string) {
    const isQuick = kit.bookType === 1
    state.isChecking12306 = true
    try {
      // Only a signed-in account passes the first of these.
      set12306Info(await (isQuick ? validateLastTrainOrderUserType() : fetch12306Account()), named, !isQuick)
    }
    catch (refusal) {
      if (refusal) set12306Info(refusal, named, false)
      else if (kit.isOpen()) Toast(refusalText(refusal))
      state.isLoginWanted = !!refusal
    }
    state.isChecking12306 = state.isLoginWanted
  }

  function set12306Info({ IsChangeRebuy, TicketModeType, AccountNo }: RailAccountReply, named: string | undefined, unlessTold: boolean) {
    if (!kit.isOpen()) return
    const account12306 = named || AccountNo
    const is12306Account = !IsChangeRebuy && (TicketModeType == null ? unlessTold : Number(TicketModeType) === ownAccount)
    const isOther = is12306Account !== order.is12306Account
    order.is12306Account = is12306Account
    if (account12306) order.account12306 = account12306
    changeSettings({ account12306 })
    if (isOther) judgeAgain()
  }

  /** Whoever is on the form already was judged for another way to book, if at all. The agency needs no word of the railway's. */
  function judgeAgain() {
    kit.dropCheck('rail')
    kit.forgetWords('rail')
    if (kit.isLoaded) kit.passengerChangeValidate(false)
  }

  onEvent('login12306Success', () => {
    // A form that books without the account keeps its mode when another one on top of it signs in.
    if (!state.isLoginWanted && !order.is12306Account) return
    const { account12306 = '', IsChangeRebuy } = GetSettings()
    Toast('登录成功')
    Object.assign(state, { isChecking12306: false, isLoginWanted: false })
    Object.assign(order, { account12306, is12306Account: !IsChangeRebuy, IsChangeRebuy })
    judgeAgain()
  })

  function cancelBtnClick() {
    state.isLoginWanted = false
    navigateBack()
  }

  /** Whether the form books with another account now. */
  function takeChosenAccount() {
    const wasOwn = order.is12306Account
    const isOther = order.takeRailAccount()
    if (wasOwn && !order.is12306Account) judgeAgain()
    else if (wasOwn && isOther) kit.forgetWords('rail')
    return isOther && order.is12306Account
  }

  function changeAccountList() {
    if (order.isOnSale()) navigateTo(railAccountsPage)
  }

  /** A failure is not told: the order's own reply will. */
  async function Check12306Passenger(travellers = order.passengerList) {
    if (!travellers.length) return
    const kind = travellers === order.passengerList ? 'rail' : `rail ${travellers.map(personKey).join()}`
    const reply = await kit.check(kind, checkEndpoint, { SelectPassengers: travellers.map(asTicketHolder) })
    // The railway may have left the order to the agency meanwhile.
    const checks = (order.is12306Account && GetResultState(reply) && reply?.PassengerListResp?.PassengerList) || []
    kit.judge('rail', checks.map(check => ({ ...check, Id: Number(check.Id) })), wordOf)
    if (checks.some(({ IsNeedVerify }) => IsNeedVerify)) void offerVerification()
  }

  async function offerVerification() {
    const confirm = await agrees('根据12306风控规则，需要进行核验', '去核验')
    if (confirm && kit.isOpen()) navigateTo(railSmsPage, { source: 'writeOrder' })
  }

  return reactive({ ...toRefs(state), cancelBtnClick, takeChosenAccount, changeAccountList, Check12306Passenger })
}
