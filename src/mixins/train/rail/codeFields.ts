import { checkPhone } from '@/common/utils/text'

export const objectionToCode = (code: string) => code ? undefined : '请输入验证码'

export function objectionToPhone(phone: string) {
  if (!phone) return '请输入核验手机号'
  return checkPhone(phone) ? undefined : '请输入正确的手机号'
}
