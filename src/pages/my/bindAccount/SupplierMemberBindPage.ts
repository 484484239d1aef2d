import { computed, reactive, toRefs } from 'vue'
import { asAddress, navigateBack, navigateTo, usePage } from '@/kit/page'
import { openHome } from '@/common/app'
import { inChannel } from '@/common/channels'
import { RegisterSupplierMember } from '@/common/endpoints/member/suppliers'
import { inform, Toast } from '@/common/feedback'
import { openedHotel } from '@/common/hotel/openHotel'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import { getBindList, suppliers, supplierToBind, updateSettingBindState } from '@/common/members/supplierBind'
import { submitMixin } from '@/mixins/common/pageRequests'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'
import { consentOf } from './consent'

const VerifyType = 5

/** Binds the member's membership at one supplier, proved by an SMS code. */
export function SupplierMemberBindPage() {
  const { query } = usePage()
  const hotelId = Number(query.hotelId) || 0
  const supplierInfo = supplierToBind.take()
  const hotel = openedHotel.take()
  const isHuazhu = supplierInfo?.SupplierType === suppliers.huazhu
  const state = reactive({ phone: supplierInfo?.Phone ?? '', smsCode: '', agreeBind: false, showDialog: false, successMsg: '' })
  const sms = smsCodeMixin(VerifyType, () => state.phone, { form: state, code: 'smsCode', sendText: '发送验证码' })
  const { submit } = submitMixin()

  async function bind() {
    if (!supplierInfo || !isPhoneValid(state.phone)) return
    if (!state.smsCode) return Toast('请输入验证码')
    if (!state.agreeBind) return Toast('请阅读并同意协议')
    await submit(() => register(supplierInfo.SupplierType))
  }

  async function register(SupplierType: number) {
    const params = { SupplierType, Phone: state.phone, VerifyType, VerifyCode: state.smsCode }
    const { Data } = await $request({ apiName: RegisterSupplierMember, params })
    if (!Data?.IsSuccess) return void inform(Data?.Message || '绑定失败，请稍后再试')
    updateSettingBindState(SupplierType, true)
    Object.assign(state, { successMsg: Data.Message || '绑定成功', showDialog: true })
    getBindList().catch(() => {})
  }

  function goBack() {
    state.showDialog = false
    navigateBack()
  }

  function toOrder() {
    state.showDialog = false
    if (hotelId <= 0) openHome()
    else if (query.fromPage === 'hotelInfo') {
      openedHotel.give(hotel, () => navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: hotelId, isInternational: 0 }))
    }
    else navigateBack(2)
  }

  const openLink = (url: string) => url.startsWith('/pages/') ? navigateTo(asAddress(url)) : navigateTo('/pages/index/iframeWeb', { url })

  return reactive({
    ...sms,
    ...toRefs(state),
    supplierInfo,
    isHuazhu,
    isPhoneFixed: isHuazhu && !!supplierInfo.Phone,
    /** The edition's name may come later. */
    consent: computed(() => supplierInfo ? consentOf(supplierInfo, useCommonStore().appName) : []),
    showToOrderButton: !inChannel('bindsWithoutBooking'),
    bind,
    goBack,
    toOrder,
    openLink,
  })
}
