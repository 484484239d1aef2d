import { computed, reactive, toRefs } from 'vue'
import { navigateBack, navigateTo, onShow } from '@/kit/page'
import { phone } from '@/kit/phone'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { deployment } from '@/common/deployment'
import type { Endpoint, NewReply } from '@/common/endpoint'
import {
  bindEnterprisePayApi,
  checkWaitPerfectApi,
  type Consumption,
  getAlipayPayLinkApi,
  getTripPayInfoListApi,
  GetUserBindInfo,
} from '@/common/endpoints/payment/alipay'
import { Confirm, Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { $request, askForMember, GetResultState, messageOf } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'
import { submitMixin } from '@/mixins/common/pageRequests'
import { openDailog } from './dailog'

declare module '@/common/settings' {
  interface Settings {
    /** The enterprise has signed up for the payment by Alipay. */
    enterpriseContractStatus?: boolean
    /** Whether the enterprise has invited the member, and if not, why. */
    tripayIsInvite?: boolean
    tripayMessage?: string
    /** Of his Alipay account: 0 not bound, 1 bound, 2 on its way */
    tripaySignStatus?: number
    /** He gives a reason before he pays. */
    isWriteReason?: boolean
    /** For each field of the reason: 0 hidden, 1 required, 2 optional. */
    isWriteReasonRequiredInfo?: number[]
  }
}
declare module '@/common/globalData' {
  interface GlobalData {
    /** The member is in Alipay to bind his account. */
    bindZFBing?: boolean
  }
}

const bound = 1
const underWay = 2

/** Reads the member's binding into the settings record; gives his sign status, or nothing when the service does not say. */
export async function initTripay(): Promise<number | undefined> {
  globalData.bindZFBing = false
  const reply = await askForMember(GetUserBindInfo, {})
  if (!GetResultState(reply)) return void Toast(messageOf(reply))
  const binding = reply!.Data
  changeSettings({
    enterpriseContractStatus: binding.enterpriseContractStatus,
    enterpriseOpenStatus: binding.enterpriseOpenStatus,
    tripayIsInvite: binding.isInvite,
    tripayMessage: binding.tipsMsg ?? '',
    tripaySignStatus: binding.signStatus,
    personalBindStatus: binding.personalBindStatus,
    isWriteReason: binding.isWriteReason,
    isWriteReasonRequiredInfo: binding.isWriteReasonRequiredInfo ?? [],
  })
  return binding.signStatus
}

export function alipayMixin({ submit } = submitMixin()) {
  /** Opens Alipay at the address that the service gives; false when that fails. */
  async function openAlipay<Params extends object>(
    apiName: Endpoint<Params, NewReply<{ returnUrl: string }>>,
    params: Params,
  ): Promise<boolean> {
    let address = ''
    const isThere = await submit(async () => {
      address = (await $request({ apiName, params })).data.returnUrl
    })
    if (!isThere) return false
    try {
      await phone.openAddress(address)
      return true
    }
    catch {
      Toast('打开支付宝失败！请检查是否已安装？')
      return false
    }
  }

  return { openAlipay }
}

interface CardPage {
  /** 1: a booking waits for the binding. */
  bindType?(): number
  /** Leads to the card, where the member binds his account. */
  showCard?(): void
}

/** The logic of the enterprise's Alipay payment card. */
export function businessCard({ bindType = () => 0, showCard }: CardPage = {}) {
  const { openAlipay } = alipayMixin()
  const state = reactive({
    /** His own Alipay account, as he types it. */
    tripayPhone: '',
    /** Vouchers are missing: until they are there he cannot pay. */
    hasWaitPerfect: false,
  })

  onShow(() => {
    if (globalData.bindZFBing) void initTripay()
  })

  /** Fetches the binding's status and shows it to the member. */
  async function updateBinding() {
    const status = await initTripay()
    if (status === underWay) Toast('绑定中，请稍候重试...')
    else if (status === 0) Toast('绑定失败')
    else if (status === bound && bindType() !== 1) Toast('绑定成功')
    else if (status === bound) {
      await Confirm('提示', '恭喜您绑定成功，返回继续预订', '确定')
      navigateBack()
    }
  }

  /** Whether the member can use the card; if not, shows why. */
  function validateTripay(): boolean {
    const { enterpriseContractStatus, tripayIsInvite, tripayMessage } = GetSettings()
    if (!enterpriseContractStatus) openDailog()
    else if (!tripayIsInvite) openDailog(tripayMessage)
    else return true
    return false
  }

  async function bindZFBAccount() {
    if (!state.tripayPhone) return Toast('请输入支付宝账号')
    const isOpen = await openAlipay(bindEnterprisePayApi, {
      alipayLoginId: state.tripayPhone,
      returnUrl: getCurrentWebsiteUrl(),
      type: bindType(),
    })
    if (!isOpen) return
    globalData.bindZFBing = true
    changeSettings({ tripaySignStatus: underWay, personalBindStatus: underWay })
  }

  /** 1 scans a code, 2 shows one. */
  async function toBusinessPay(scanType: number) {
    if (!validateTripay()) return
    const { tripaySignStatus, isWriteReason } = GetSettings()
    if (tripaySignStatus !== bound) showCard?.()
    else if (state.hasWaitPerfect) Toast('有待完善的消费明细，完善后才能使用商务卡')
    else if (isWriteReason) navigateTo('/pages/index/controlInformation')
    else await openAlipay(getAlipayPayLinkApi, { scanType })
  }

  async function checkIsAvailable() {
    const reply = await askForMember(checkWaitPerfectApi, {})
    if (GetResultState(reply)) state.hasWaitPerfect = reply!.data
  }

  const consumptions = knownMixin<Consumption[]>(async () =>
    (await $request({ apiName: getTripPayInfoListApi, params: { pageSize: 4, pageNum: 1 } })).data.trippayInfoList ?? [])

  return {
    ...toRefs(state),
    enterpriseContractStatus: computed(() => !!shownSettings.value.enterpriseContractStatus),
    tripayIsInvite: computed(() => !!shownSettings.value.tripayIsInvite),
    tripayMessage: computed(() => shownSettings.value.tripayMessage ?? ''),
    tripaySignStatus: computed(() => shownSettings.value.tripaySignStatus ?? 0),
    needScanCodePay: computed(() => !deployment.noScanPayPhones.includes(shownSettings.value.phone ?? '')),
    updateBinding,
    validateTripay,
    bindZFBAccount,
    toBusinessPay,
    checkIsAvailable,
    consumptions,
    getConsumptionList: async (): Promise<void> => void await consumptions.load(),
    toConsumptionList: () => navigateTo('/pages/tripay/consumptionList'),
  }
}
