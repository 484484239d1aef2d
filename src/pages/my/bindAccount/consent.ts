import { deployment } from '@/common/deployment'
import { type SupplierEntry, suppliers } from '@/common/members/supplierBind'

/** The sentence with which the member agrees to a binding, in pieces; those with an address are links. */
export function consentOf(supplier: SupplierEntry, appName: string): { text: string, url?: string }[] {
  const { SupplierType, SupplierName: name = '', serviceUrl, privacyUrl, serviceName, privacyName } = supplier
  const notice = [{ text: `${appName}的` }, { text: '《信息安全须知》', url: deployment.informationSecurityNoticeUrl }]
  if (SupplierType === suppliers.meituan) {
    const text = '，如您同意，我们将使用您当前输入的手机号绑定美团会员，如您的账号未注册美团会员，将无法获取美团酒店会员价，请前往美团app自行注册，'
    return [{ text: '阅读并同意' }, ...notice, { text: `${text}${appName}不会代为注册美团会员` }]
  }

  const hasBoth = serviceUrl && privacyUrl
  const registration = `，如您同意，我们将使用您当前登陆手机号绑定${name}会员；如您还不是${name}会员，您可授权【${appName}】为您注册${name}会员。`
  return [
    { text: `阅读并同意${name}的` },
    serviceUrl && { text: serviceName || '《服务协议》', url: serviceUrl },
    hasBoth && { text: '和' },
    privacyUrl && { text: privacyName || '《隐私政策》', url: privacyUrl },
    hasBoth && { text: '以及' },
    ...notice,
    SupplierType === suppliers.ctrip && { text: registration },
  ].flatMap(piece => piece || [])
}
