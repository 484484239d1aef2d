import { getCustomerBaseInfoListApi } from '../../../src/common/endpoints/member/profile'
import { GetIdentityTypeList, GetNationalityDataList } from '../../../src/common/endpoints/travellers/identity'
import {
  type Employee,
  GetPassengerList,
  GetPassengerListV2,
  GetPassengerListV3,
  GetPassengerListV4,
  type Passenger,
  type PassengerListParams,
} from '../../../src/common/endpoints/travellers/passengers'
import { answer, ok, okFields } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { people } from '../members/people'
import { identityTypesOf, nationalities } from './nationalities'
import { asPassenger, findTraveller, keptBy, shownPhone, staffOf, type Traveller } from './travellers'

/** What a booking's `VerificationCondition` says here. */
export interface CertificateCondition {
  /** The only ones that it takes. */
  IdentityTypes?: number[]
}

function listPassengers(params: PassengerListParams, { world, member }: { world: World, member: Member }) {
  const { IsExternal, IsTravelBussiness, Name, SelectPassengers, ExternalOrderPassengers = [], Page: { Index, Size = 10 } } = params
  const { IdentityTypes }: CertificateCondition = params.VerificationCondition ?? {}
  const isOnApplication = ({ CustomerId }: Traveller) => !!CustomerId && ExternalOrderPassengers.some(key => key.CustomerId === CustomerId)

  function asEntry(traveller: Traveller): Passenger {
    const IdentityInfos = traveller.IdentityInfos
      .map(identity => ({ ...identity, IsOptional: Number(IdentityTypes?.includes(identity.IdentityType) ?? true) }))
    const lacksCertificate = !IdentityInfos.some(({ IsOptional }) => IsOptional) && IdentityTypes
    return {
      ...asPassenger({ ...traveller, IdentityInfos, Message: traveller.Message ?? (lacksCertificate ? '缺少本次预订可用的证件，请补全' : '') }),
      IsExternalPassenger: isOnApplication(traveller),
    }
  }

  const rank = (traveller: Traveller) => Number(isOnApplication(traveller)) * 2 + Number(traveller.CustomerId === member.MemberId)
  const chosen = SelectPassengers.flatMap(key => findTraveller(world, member, key) ?? [])
  const found = (IsExternal ? keptBy(world, member, IsTravelBussiness !== 0) : staffOf(world, member.enterprise))
    .filter(({ CustomerName, ElastName, EFirstName }) => `${CustomerName} ${ElastName}${EFirstName}`.includes(Name.toUpperCase()))
    .sort((one, other) => rank(other) - rank(one))
  // The pages are cut first, so that a tick between two of them moves nobody out of sight.
  const page = found.slice((Index - 1) * Size, Index * Size).filter(traveller => !chosen.includes(traveller))
  return okFields({
    GetTimes: params.GetTimes,
    Data: {
      IsExternalPersonBooking: member.person.phone !== people.noHotels.phone,
      PageInfo: { Index, Size, PageNums: Math.ceil(found.length / Size) },
      SelectPassengerStuffList: Index === 1 ? chosen.map(asEntry) : [],
      PassengerStuffList: page.map(asEntry),
    },
  })
}
for (const endpoint of [GetPassengerListV2, GetPassengerListV3, GetPassengerListV4]) answer(endpoint, listPassengers)

function asEmployee({ CustomerId, CustomerName, DepartmentInfos, ...record }: Passenger): Employee {
  return { Id: 0, CustomerId, CustomerName, Name: CustomerName, DepartmentInfos, PassengerList: record.Id ? [record] : [] }
}

answer(GetPassengerList, (params, call) => {
  const { GetTimes, Data: { PageInfo, SelectPassengerStuffList: chosen, PassengerStuffList: others } } = listPassengers(params, call).fields
  const Data = { PageInfo, SelectPassengerStuffList: chosen.map(asEmployee), PassengerStuffList: others.map(asEmployee) }
  return okFields({ GetTimes, Data })
})

/** Colleagues only. */
answer(getCustomerBaseInfoListApi, ({ CustomerIds, NameKeyword = '' }, { world, member }) => ok({
  CustomerBaseInfos: staffOf(world, member.enterprise)
    .filter(({ CustomerId }) => CustomerIds.length ? CustomerIds.includes(CustomerId) : NameKeyword)
    .filter(({ CustomerName }) => CustomerName.includes(NameKeyword))
    .map(traveller => ({
      Customer: { MemberId: traveller.CustomerId, CustomerName: traveller.CustomerName, CustomerPhone: shownPhone(traveller) },
      DepartmentInfoList: traveller.departments
        .map(({ DepartmentId, DepartmentName, PathName }) => ({ DepartmentId, DepartmentName, DepartmentPath: PathName })),
    })),
}))

answer(GetIdentityTypeList, ({ AbbreviationId }) => okFields({ IdentityTypeList: identityTypesOf(AbbreviationId) }))

answer(GetNationalityDataList, ({ key }) => {
  const text = key.trim().toLowerCase()
  const found = nationalities
    .filter(({ ChineseName, spelling, initials }) => ChineseName.includes(text) || spelling.startsWith(text) || initials.startsWith(text))
    .sort((one, other) => one.spelling.localeCompare(other.spelling))
  const entries = (list: typeof found) => list.map(({ AbbreviationId, ChineseName }) => ({ AbbreviationId, ChineseName }))
  return okFields({
    HotNationalityList: entries(nationalities.filter(({ isHot }) => isHot)),
    NationalityList: [...new Set(found.map(({ spelling }) => spelling[0]!))]
      .map(NameFirst => ({ NameFirst, List: entries(found.filter(({ spelling }) => spelling.startsWith(NameFirst))) })),
  })
})
