import { DeleteCustomerIdentity } from '../../../src/common/endpoints/travellers/identity'
import { DeletePassenger, GetPassengerInfoV2, MaintainPassengerV2 } from '../../../src/common/endpoints/travellers/passengers'
import { answer, ok, refuse } from '../../machinery/answer'
import { china, nationalities } from './nationalities'
import { findTraveller, keptBy, nextId, shownPhone, travellersOf } from './travellers'

const unknown = '该常用旅客不存在'

answer(GetPassengerInfoV2, ({ PassengerId }, { world, member }) => {
  const traveller = findTraveller(world, member, { PassengerId })
  if (!traveller) return refuse(unknown)
  const { CustomerName, ElastName, EFirstName, Sex, Email, Birthday, AbbreviationId, IdentityInfos } = traveller
  return ok({
    PassengerInfo: {
      CustomerName,
      ElastName,
      EFirstName,
      Sex,
      Email,
      Phone: shownPhone(traveller),
      Birthday: `${Birthday} 00:00:00`,
      AbbreviationId,
      AbbreviationName: nationalities.find(nationality => nationality.AbbreviationId === AbbreviationId)?.ChineseName,
      IdentityType: IdentityInfos[0]?.IdentityType ?? 0,
      IdentityName: IdentityInfos[0]?.IdentityName,
      IdentityInfos,
    },
  })
})

answer(MaintainPassengerV2, (params, { world, member }) => {
  const { Id, CustomerId, Name, ElastName, EFirstName, Sex, Birthday, Email, Phone, IdentityInfos } = params
  const known = findTraveller(world, member, { Id, CustomerId })
  if (!known && (Number(Id) || CustomerId)) return refuse(unknown)
  if (!Name) return refuse('请输入姓名')
  if (known?.CustomerId && Name !== known.CustomerName && !member.customer.IsManage) return refuse('只有管理员可以修改员工的姓名')

  const kept = keptBy(world, member, params.IsTravelBussiness !== 0)
  const numbers = IdentityInfos.map(({ IdentityNo }) => IdentityNo)
  const twin = !known && kept.find(other => other.IdentityInfos.some(({ IdentityNo }) => numbers.includes(IdentityNo)))
  if (twin) return refuse(`该证件号已属于常用旅客${twin.CustomerName}`)

  const fields = {
    Id: known?.Id || nextId(world),
    CustomerName: Name,
    ElastName,
    EFirstName,
    Sex,
    Birthday,
    Email,
    // What comes back masked has not been changed.
    Phone: known && Phone === shownPhone(known) ? known.Phone : Phone,
    AbbreviationId: params.AbbreviationId || china,
    IdentityInfos: IdentityInfos.map(identity => ({ ...identity, IdentityId: identity.IdentityId || nextId(world) })),
  }
  if (known) Object.assign(known, fields)
  else kept.unshift({ ...fields, CustomerId: '', departments: [], NeedTravelForm: 0 })
  return ok()
})

answer(DeleteCustomerIdentity, ({ IdentityId }, { world, member }) => {
  const holder = travellersOf(world, member).find(({ IdentityInfos }) => IdentityInfos.some(identity => identity.IdentityId === IdentityId))
  if (!holder) return refuse('该证件不存在')
  if (holder.CustomerId && holder.CustomerId !== member.MemberId) return refuse('不能删除其他员工的证件')
  holder.IdentityInfos = holder.IdentityInfos.filter(identity => identity.IdentityId !== IdentityId)
  return ok()
})

answer(DeletePassenger, ({ PassengerIds: [id], IsTravelBussiness }, { world, member }) => {
  const kept = keptBy(world, member, IsTravelBussiness !== 0)
  const place = kept.findIndex(({ Id }) => Id === id)
  if (place < 0) return refuse(unknown)
  kept.splice(place, 1)
  return ok()
})
