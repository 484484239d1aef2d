import { computed, reactive, toRefs, watch } from 'vue'
import { reLaunch, usePage } from '@/kit/page'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/pageRequests'
import { pictureCodeMixin } from '@/mixins/pictureCode'
import { isPhoneValid, smsCodeMixin } from '@/mixins/smsCode'
import { getPlatInfo } from '@/mixins/start'

const phoneName = '手机号码'
/** Whoever has got so many codes on this phone reads a picture before each further one. */
const codesWithoutPicture = 3

const registerCount = () => GetSettings().extensionRegisterCount ?? 0

/** Makes a client of whoever follows a promoter's link. */
export function ExtensionRegisterPage() {
  // The link opens the app past its start page.
  void getPlatInfo()
  const { code: ExtensionCode = '' } = usePage().query
  const state = reactive({
    name: '',
    phone: '',
    smsCode: '',
    isAgreeService: true,
    isShowImageCode: registerCount() >= codesWithoutPicture,
  })
  const picture = pictureCodeMixin()
  const sms = smsCodeMixin(2, () => state.phone, {
    endpoint: b2bEndpoints.SendTravelVerificationCode,
    phoneName,
    more: () => state.isShowImageCode ? picture.pictureFields('请输入图片验证码') : { Validate: '' },
  })
  const waitText = computed(() => sms.count.value === 60 ? sms.sendText.value : `${sms.count.value + 1}s后可重发`)

  async function sendCode() {
    const isSent = await sms.sendCode()
    if (isSent) changeSettings({ extensionRegisterCount: registerCount() + 1 })
    return isSent
  }

  watch(sms.isShowSend, (isFree) => {
    if (!isFree || registerCount() < codesWithoutPicture) return
    state.isShowImageCode = true
    picture.loadPicture()
  })

  const { submit } = submitMixin()
  async function register() {
    const { name, phone, smsCode, isAgreeService } = state
    if (!name) return Toast('请输入真实姓名')
    if (!isPhoneValid(phone, phoneName)) return
    if (!smsCode) return Toast('请输入短信验证码')
    if (!isAgreeService) return Toast('请阅读并同意服务协议')
    const params = { phone, code: smsCode, CustomerName: name, CompanyName: `${name}${phone}`, ExtensionCode }
    if (await submit(() => $request({ apiName: b2bEndpoints.HouseKeeperRegisterH5, params }), '注册中...'))
      reLaunch('/pages/extension/registerSuccess')
  }

  return reactive({ ...picture, ...sms, ...toRefs(state), waitText, sendCode, register })
}
