import { computed, reactive, toRefs, watch } from 'vue'
import { reLaunch, usePage } from '@/kit/page'
import { SendTravelVerificationCode } from '@/common/endpoints/signIn/codes'
import { HouseKeeperRegisterH5 } from '@/common/endpoints/signIn/register'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/common/pageRequests'
import { pictureCodeMixin } from '@/mixins/signIn/pictureCode'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'
import { getPlatInfo } from '@/mixins/signIn/start'

const phoneName = '手机号码'
/** After this many SMS codes on this phone, each further one needs a captcha. */
const codesWithoutPicture = 3

const registerCount = () => GetSettings().extensionRegisterCount ?? 0

/** Registers a user who follows a promoter's link. */
export function ExtensionRegisterPage() {
  // The link skips the start page, which normally loads this.
  void getPlatInfo()
  const { code: ExtensionCode = '' } = usePage().query
  const form = reactive({ name: '', phone: '', smsCode: '', isAgreeService: true })
  const state = reactive({ ...toRefs(form), isShowImageCode: registerCount() >= codesWithoutPicture })
  const picture = pictureCodeMixin()
  const sms = smsCodeMixin(2, () => form.phone, {
    form,
    code: 'smsCode',
    endpoint: SendTravelVerificationCode,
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
    if (await submit(() => $request({ apiName: HouseKeeperRegisterH5, params }), '注册中...'))
      reLaunch('/pages/extension/registerSuccess')
  }

  return reactive({ ...picture, ...sms, ...toRefs(state), waitText, sendCode, register })
}
