import { computed } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { type AlipayBinding, getAlipayPayLinkApi, GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { question, whenKnown } from '@/common/members/answers'
import { succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'
import { changeSettings, type Settings, shownSettings } from '@/common/settings'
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

/** Reads the member's binding into the settings record. */
export const initTripay = question('enterpriseContractStatus', async () => {
  globalData.bindZFBing = false
  // Without a contract there is nothing to tell.
  const binding: Partial<AlipayBinding> = succeeded(await askForMember(GetUserBindInfo, {})).Data ?? {}
  changeSettings({
    enterpriseContractStatus: !!binding.enterpriseContractStatus,
    enterpriseOpenStatus: binding.enterpriseOpenStatus,
    tripayIsInvite: binding.isInvite,
    tripayMessage: binding.tipsMsg ?? '',
    tripaySignStatus: binding.signStatus,
    personalBindStatus: binding.personalBindStatus,
    isWriteReason: binding.isWriteReason,
    isWriteReasonRequiredInfo: binding.isWriteReasonRequiredInfo ?? [],
  })
})

const mayPay = ({ enterpriseContractStatus, tripayIsInvite }: Settings) => enterpriseContractStatus && tripayIsInvite

interface CardUse {
  /** Leads to the card, where the member binds his account. */
  showCard?(): unknown
  /** Vouchers are missing: until they are there he cannot pay. */
  hasWaitPerfect?(): boolean
}

/** Paying with the enterprise's Alipay card. */
export function tripayMixin({ showCard, hasWaitPerfect }: CardUse = {}) {
  const sending = submitMixin()

  onShow(() => {
    if (globalData.bindZFBing) void initTripay()
  })

  /** Goes on if the member can use the card, else shows why not. */
  const withTripay = (go: (settings: Settings) => unknown) => whenKnown(initTripay, (settings) => {
    if (mayPay(settings)) return go(settings)
    openDailog(settings.enterpriseContractStatus ? settings.tripayMessage : '')
  }, mayPay)

  /** 1 scans a code, 2 shows one. */
  const toBusinessPay = (scanType: number) => withTripay(({ tripaySignStatus, isWriteReason }) => {
    if (tripaySignStatus !== bound) showCard?.()
    else if (hasWaitPerfect?.()) Toast('有待完善的消费明细，完善后才能使用商务卡')
    else if (isWriteReason) navigateTo('/pages/index/controlInformation')
    // The home's first screen does without it.
    else return import('./alipay').then(({ alipayMixin }) => alipayMixin(sending).openAlipay(getAlipayPayLinkApi, { scanType }))
  })

  return {
    withTripay,
    toBusinessPay,
    needScanCodePay: computed(() => !deployment.noScanPayPhones.includes(shownSettings.value.phone ?? '')),
  }
}
