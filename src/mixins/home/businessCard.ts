import { computed, reactive, toRefs, watch } from 'vue'
import { goWith } from '@/kit/cover'
import { navigateBack, navigateTo } from '@/kit/page'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { bindEnterprisePayApi, checkWaitPerfectApi, type Consumption, getTripPayInfoListApi } from '@/common/endpoints/payment/alipay'
import { inform, Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { learn, learnAnew } from '@/common/members/asking'
import { $request, askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { accountNo } from '@/common/utils/text'
import { knownMixin } from '@/mixins/common/known'
import { alipayMixin } from './alipay'
import { bound, initTripay, tripayMixin } from './tripay'

const underWay = 2

interface CardPage {
  /** 1: a booking waits for the binding. */
  bindType?(): number
  /** Leads to the card, where the member binds his account. */
  showCard?(): unknown
}

/** The logic of the enterprise's Alipay payment card. */
export function businessCard({ bindType = () => 0, showCard }: CardPage = {}) {
  const state = reactive({
    /** His own Alipay account, as he types it. */
    tripayPhone: '',
    /** Vouchers are missing: until they are there he cannot pay. */
    hasWaitPerfect: false,
  })
  const { openAlipay } = alipayMixin()
  const paying = tripayMixin({ showCard, hasWaitPerfect: () => state.hasWaitPerfect })

  /** Fetches the binding's status and shows it to the member. */
  const updateBinding = () => goWith(() => learnAnew(initTripay), async () => {
    const { tripaySignStatus: status } = GetSettings()
    if (status === underWay) Toast('绑定中，请稍候重试...')
    else if (status === 0) Toast('绑定失败')
    else if (status === bound && bindType() !== 1) Toast('绑定成功')
    else if (status === bound) {
      await inform('恭喜您绑定成功，返回继续预订', '确定')
      navigateBack()
    }
  })

  async function bindZFBAccount() {
    if (!state.tripayPhone) return Toast('请输入支付宝账号')
    const isOpen = await openAlipay(bindEnterprisePayApi, {
      alipayLoginId: accountNo(state.tripayPhone),
      returnUrl: getCurrentWebsiteUrl(),
      type: bindType(),
    })
    if (!isOpen) return
    globalData.bindZFBing = true
    changeSettings({ tripaySignStatus: underWay, personalBindStatus: underWay })
  }

  async function checkIsAvailable() {
    const reply = await askForMember(checkWaitPerfectApi, {})
    if (GetResultState(reply)) state.hasWaitPerfect = reply!.data
  }

  const consumptions = knownMixin<Consumption[]>(async () =>
    (await $request({ apiName: getTripPayInfoListApi, params: { pageSize: 4, pageNum: 1 } })).data.trippayInfoList ?? [])

  // He has a card at each enterprise.
  watch(() => shownSettings.value.MemberInfo?.MemberId, () => {
    state.hasWaitPerfect = false
    consumptions.forget()
  }, { flush: 'sync' })

  return {
    ...toRefs(state),
    ...paying,
    binding: knownMixin(async () => {
      void initTripay()
      return learn(initTripay)
    }),
    enterpriseContractStatus: computed(() => !!shownSettings.value.enterpriseContractStatus),
    tripayIsInvite: computed(() => !!shownSettings.value.tripayIsInvite),
    tripayMessage: computed(() => shownSettings.value.tripayMessage ?? ''),
    /** Undefined until the service has told. */
    tripaySignStatus: computed(() => {
      const { enterpriseContractStatus, tripaySignStatus = 0 } = shownSettings.value
      return enterpriseContractStatus === undefined ? undefined : tripaySignStatus
    }),
    updateBinding,
    bindZFBAccount,
    checkIsAvailable,
    consumptions,
    getConsumptionList: async (): Promise<void> => void await consumptions.load(),
    toConsumptionList: () => navigateTo('/pages/tripay/consumptionList'),
  }
}
