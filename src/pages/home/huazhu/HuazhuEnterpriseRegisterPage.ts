import { reactive } from 'vue'
import { openHome } from '@/common/app'
import { RegisterSupplierCompany, type SupplierCompany } from '@/common/endpoints/member/suppliers'
import { inform, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { suppliers } from '@/common/members/supplierBind'
import { UploadImage } from '@/common/upload'
import { certificateNo, checkPhone } from '@/common/utils/text'
import { submitMixin } from '@/mixins/common/pageRequests'
import { smsCodeMixin } from '@/mixins/signIn/smsCode'

const VerifyType = 5

function objectionTo(form: SupplierCompany) {
  if (!form.CompanyName) return '请填写企业名称'
  if (!form.CompanyTaxpayerId) return '请填写企业税号'
  if (!form.ContactPhone) return '请输入手机号'
  if (!form.Address) return '请填写公司地址'
  if (!form.LegalPerson) return '请填写法人姓名'
  if (!form.ContactName) return '请填写联系人姓名'
  if (!checkPhone(form.ContactPhone)) return '请输入正确的手机号'
  if (!form.VerifyCode) return '请填写验证码'
  if (!form.LicenseAttach) return '请上传营业执照'
}

/** Applies for the member's enterprise to become a corporate client of Huazhu. */
export function HuazhuEnterpriseRegisterPage() {
  const registerForm: SupplierCompany = reactive({
    SupplierType: suppliers.huazhu,
    CompanyName: '',
    CompanyTaxpayerId: '',
    Address: '',
    LegalPerson: '',
    ContactName: '',
    ContactPhone: '',
    VerifyCode: '',
    ContactEmail: '',
    LicenseAttach: '',
    VerifyType,
  })
  const sms = smsCodeMixin(VerifyType, () => registerForm.ContactPhone, { form: registerForm, code: 'VerifyCode' })
  const { submit } = submitMixin()

  async function photographLicence() {
    const [address] = await UploadImage('camera')
    if (address) registerForm.LicenseAttach = address
  }

  async function register() {
    const objection = objectionTo(registerForm)
    if (objection) return Toast(objection)
    const params = { ...registerForm, CompanyTaxpayerId: certificateNo(registerForm.CompanyTaxpayerId) }
    if (!await submit(() => $request({ apiName: RegisterSupplierCompany, params }))) return
    await inform('提交成功，请等待审核')
    openHome()
  }

  return reactive({ ...sms, registerForm, photographLicence, register })
}
