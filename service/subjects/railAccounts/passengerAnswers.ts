import {
  Get12306PassengerInfo,
  Get12306PassengerList,
  GetTravelerVerifyResult,
  Maintain12306Passenger,
  passed,
  phoneDiffers,
} from '../../../src/common/endpoints/train/account12306'
import { idCard } from '../../../src/common/endpoints/travellers/identity'
import { answer, okFields, refuse } from '../../machinery/answer'
import { identityNames } from '../travellers/nationalities'
import { nextId, travellersOf } from '../travellers/travellers'
import { railAccountOf } from './accounts'
import { isPhoneVerified, type KnownPassenger, railPassengersOf, railPassengerWith } from './passengers'

const mostPassengers = 15
const signedOut = refuse('请先登录12306账号')

function checkStatusName({ IsIn12306, IsTraveller, CheckStatus }: KnownPassenger) {
  if (!IsIn12306) return '未添加至12306，点击添加'
  if (!IsTraveller) return '不是常用旅客，暂不可预订'
  return CheckStatus === passed ? '已通过' : '身份待核验'
}
const phoneStatusNames: Record<number, string> = { 0: '手机号待核验', [passed]: '手机号已核验', [phoneDiffers]: '手机号与常用旅客不一致' }

answer(Get12306PassengerList, ({ Name, CustomerIds }, { world, member }) => {
  if (!railAccountOf(world, member)) return signedOut
  const all = railPassengersOf(world, member)
  const PassengerList = all.filter(({ PassengerName }) => PassengerName.includes(Name)).map((passenger) => {
    const { asked, MobileNo, Birthday, ExpiryDate, ...listed } = passenger
    return {
      ...listed,
      CheckStatusName: checkStatusName(passenger),
      PhoneStatusName: phoneStatusNames[listed.PhoneStatus],
      IsExternalPassenger: CustomerIds.includes(listed.CustomerId),
    }
  })
  return okFields({ PassengerListResp: { PassengerList, CanAddPassenger: Number(all.length < mostPassengers) } })
})

answer(Get12306PassengerInfo, ({ CertNo }, { world, member }) => {
  if (!railAccountOf(world, member)) return signedOut
  const passenger = railPassengerWith(world, member, CertNo)
  if (!passenger) return refuse('12306账号中没有该乘客')
  const { asked, Id, CustomerId, IsIn12306, IsTraveller, ...info } = passenger
  return okFields({ PassengerInfo: { ...info, PhoneStatus: IsIn12306 ? info.PhoneStatus : 0 } })
})

answer(Maintain12306Passenger, (form, { world, member }) => {
  const { IsAdd, PassengerName, IdentityType, IdentityNo, Phone, Sex, Birthday, ExpiryDate } = form
  if (!railAccountOf(world, member)) return signedOut
  const all = railPassengersOf(world, member)
  const holder = railPassengerWith(world, member, IdentityNo)
  if (IsAdd && holder?.IsIn12306) return refuse('该乘客已在12306账号中')
  const known = holder ?? (IsAdd ? undefined : all.find(passenger => passenger.PassengerName === PassengerName))
  if (!known && all.length >= mostPassengers) return refuse(`12306账号最多添加${mostPassengers}位常用联系人`)

  const CertType = Number(IdentityType)
  const checked = {
    PassengerName,
    CertNo: IdentityNo,
    MobileNo: Phone,
    // Other papers have to be shown at a station.
    CheckStatus: CertType === idCard ? passed : known?.CheckStatus ?? 0,
    PhoneStatus: known?.IsIn12306 && known.MobileNo === Phone && known.PhoneStatus === passed ? passed : 0,
  }
  const saved = { ...checked, CertType, CertTypeName: identityNames[CertType] ?? '', SexCode: Sex, Birthday, ExpiryDate, IsIn12306: true }
  const traveller = travellersOf(world, member).find(({ IdentityInfos }) => IdentityInfos.some(held => held.IdentityNo === IdentityNo))
  if (known) Object.assign(known, saved, { asked: undefined })
  else all.push({ ...saved, Id: traveller?.Id || nextId(world), CustomerId: traveller?.CustomerId ?? '', IsTraveller: !!traveller })
  return okFields(checked)
})

/** Nobody can text the railway from a desk: a code counts as sent when it is asked about again in its time. */
answer(GetTravelerVerifyResult, ({ List }, { world, member }) => okFields({
  Passengers: List.map(({ PassengerName, CertNo = '', Phone = '' }) => {
    const entry = { PassengerName, CertNo, Phone, SendToNo: '12306' }
    const passenger = railPassengerWith(world, member, CertNo)
    const now = world.clock.now()
    if (passenger?.asked && now.isBefore(passenger.asked.ExpiredDate)) Object.assign(passenger, { PhoneStatus: passed, asked: undefined })
    if (!passenger || isPhoneVerified(world, member, CertNo)) return { ...entry, PhoneStatus: passed, PhoneStatusDesc: '已通过' }
    passenger.asked = { Captcha: `J${now.format('ssmmHH')}`, ExpiredDate: now.add(30, 'minute').format('YYYY-MM-DD HH:mm:ss') }
    return { ...entry, ...passenger.asked, PhoneStatus: 0, PhoneStatusDesc: '待核验' }
  }),
}))
