import { idCard } from '@/common/endpoints/travellers/identity'
import type { MaintainedPassenger } from '@/common/endpoints/travellers/passengers'
import { checkCard, checkPhone, isValidEmail } from '@/common/utils/text'

export type PassengerForm = Omit<MaintainedPassenger, 'Id' | 'ProductType' | 'CustomerId' | 'IsInternational'>

/** The first thing that is missing or wrong below the Chinese name. What came masked or unchanged from the service is not tested. */
export function objectionTo(form: PassengerForm, card: { isLongTerm: boolean, loadedNo?: string }): string | undefined {
  const { ElastName, EFirstName, Phone, Email, IdentityInfos } = form
  if (!ElastName) return '请输入英文姓！'
  if (!EFirstName) return '请输入英文名！'
  if (!Phone) return '请输入手机号码！'
  if (!Phone.includes('*') && !checkPhone(Phone)) return '请输入正确的手机号码'
  if (Email && !isValidEmail(Email)) return '请输入正确的电子邮箱'
  for (const { IdentityType, IdentityName, IdentityNo, ValidityDay } of IdentityInfos) {
    const isCard = Number(IdentityType) === idCard
    if (!IdentityNo) return `请输入${IdentityName}证件号！`
    if (!ValidityDay && !(isCard && card.isLongTerm)) return `请选择${IdentityName}证件有效期！`
    if (isCard && IdentityNo !== card.loadedNo && !checkCard(IdentityNo)) return '请输入正确的身份证号码'
  }
}
