import { computed } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { phone } from '@/kit/phone'
import { deployment } from '@/common/deployment'
import type { Endpoint, NewReply } from '@/common/endpoint'
import { getAlipayPayLinkApi, GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { $request, askForMember, GetResultState, messageOf } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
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

export const bound = 1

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

interface CardUse {
  /** Leads to the card, where the member binds his account. */
  showCard?(): void
  /** Vouchers are missing: until they are there he cannot pay. */
  hasWaitPerfect?(): boolean
}

/** Paying with the enterprise's Alipay card. */
export function tripayMixin({ showCard, hasWaitPerfect }: CardUse = {}) {
  const { openAlipay } = alipayMixin()

  onShow(() => {
    if (globalData.bindZFBing) void initTripay()
  })

  /** Whether the member can use the card; if not, shows why. */
  function validateTripay(): boolean {
    const { enterpriseContractStatus, tripayIsInvite, tripayMessage } = GetSettings()
    if (!enterpriseContractStatus) openDailog()
    else if (!tripayIsInvite) openDailog(tripayMessage)
    else return true
    return false
  }

  /** 1 scans a code, 2 shows one. */
  async function toBusinessPay(scanType: number) {
    if (!validateTripay()) return
    const { tripaySignStatus, isWriteReason } = GetSettings()
    if (tripaySignStatus !== bound) showCard?.()
    else if (hasWaitPerfect?.()) Toast('有待完善的消费明细，完善后才能使用商务卡')
    else if (isWriteReason) navigateTo('/pages/index/controlInformation')
    else await openAlipay(getAlipayPayLinkApi, { scanType })
  }

  return {
    openAlipay,
    validateTripay,
    toBusinessPay,
    needScanCodePay: computed(() => !deployment.noScanPayPhones.includes(shownSettings.value.phone ?? '')),
  }
}
