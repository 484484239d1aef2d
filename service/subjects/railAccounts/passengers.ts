import { passed, phoneDiffers, type RailPassengerInfo, railSex } from '../../../src/common/endpoints/train/account12306'
import { idCard } from '../../../src/common/endpoints/travellers/identity'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { selfOf, type Traveller, travellersOf } from '../travellers/travellers'

export interface KnownPassenger extends RailPassengerInfo {
  Id: number
  CustomerId: string
  IsIn12306: boolean
  IsTraveller: boolean
  /** The code that he has been asked to text. */
  asked?: { Captcha: string, ExpiredDate: string }
}

const cases: Record<string, Partial<KnownPassenger>> = {
  张敏: {},
  孙悦: {},
  赵磊: {},
  韩雪: {},
  罗一舟: {},
  刘洋: {},
  王芳: { PhoneStatus: 0 },
  李强: { CheckStatus: 0, Birthday: undefined },
  邓子墨: { IsIn12306: false, CheckStatus: 0 },
  曹思远: { PhoneStatus: phoneDiffers },
  高原: { IsTraveller: false },
}

function asRailPassenger({ Id, CustomerId, CustomerName, IdentityInfos, Sex, Phone, Birthday }: Traveller): KnownPassenger {
  const { IdentityType = idCard, IdentityName = '身份证', IdentityNo = '', ValidityDayStr } = IdentityInfos[0] ?? {}
  return {
    Id,
    CustomerId,
    PassengerName: CustomerName,
    CertType: IdentityType,
    CertTypeName: IdentityName,
    CertNo: IdentityNo,
    ExpiryDate: IdentityType === idCard ? '' : ValidityDayStr,
    SexCode: Sex ? railSex.male : railSex.female,
    Birthday,
    MobileNo: Phone,
    CheckStatus: passed,
    PhoneStatus: passed,
    IsIn12306: true,
    IsTraveller: true,
  }
}

/** Whom the member's rail account lists, whichever account that is. */
export const railPassengersOf = memberPart((world, member) => {
  const self = selfOf(world, member)
  const all = travellersOf(world, member)
  const listed = (traveller: Traveller, state: Partial<KnownPassenger> = {}) => ({
    ...asRailPassenger(traveller),
    ...world.has('train: the railway knows another phone', traveller.CustomerName) && { PhoneStatus: phoneDiffers },
    ...world.has('train: an unverified phone', traveller.CustomerName) && { PhoneStatus: 0 },
    ...state,
  })
  return [listed(self), ...Object.entries(cases).flatMap(([name, state]) => {
    const traveller = all.find(({ CustomerName }) => CustomerName === name)
    return traveller && traveller !== self ? [listed(traveller, state)] : []
  })]
})

export const railPassengerWith = (world: World, member: Member, CertNo?: string) =>
  railPassengersOf(world, member).find(passenger => passenger.CertNo === CertNo)

/** The railway doubts only phones that it has on its list as unverified. */
export const isPhoneVerified = (world: World, member: Member, CertNo?: string) =>
  railPassengerWith(world, member, CertNo)?.PhoneStatus !== 0
