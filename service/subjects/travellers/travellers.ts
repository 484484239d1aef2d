import { pinyin } from 'pinyin-pro'
import { idCard } from '../../../src/common/endpoints/travellers/identity'
import type { IdentityInfo, PassengerRecord } from '../../../src/common/endpoints/travellers/passengers'
import { type World, worldPart } from '../../machinery/world'
import { departmentsOf } from '../members/departments'
import type { Enterprise } from '../members/enterprises'
import { type Member, membersOf } from '../members/members'
import { china, identityNames } from './nationalities'
import { type Colleague, colleagueIdAt, colleagues } from './staff'

export interface Traveller {
  /** 0 for an employee whom nobody has made a record for. */
  Id: number
  /** Empty unless he is an employee. */
  CustomerId: string
  CustomerName: string
  EFirstName: string
  ElastName: string
  Phone: string
  Email: string
  Sex: number
  Birthday: string
  AbbreviationId: number
  IdentityInfos: IdentityInfo[]
  departments: ReturnType<typeof departmentsOf>
  NeedTravelForm: number
  /** Why he cannot be chosen: on his row, or in a dialog. */
  Message?: string
  Pop?: string
  /** Why the travel standard refuses him, though he can be chosen. */
  mayNotBook?: string
  hidesPhone?: boolean
}

/** Employees belong to the enterprise; outside persons and companions to the member who keeps them. */
const storeOf = worldPart(() => ({
  staff: new Map<Enterprise, Traveller[]>(),
  kept: new Map<Member, { outside: Traveller[], companions: Traveller[] }>(),
  lastId: 900_000,
}))

/** For a new record or certificate. */
export const nextId = (world: World) => ++storeOf(world).lastId

const latin = (text: string) => pinyin(text, { toneType: 'none', separator: '', v: true }).toUpperCase()

/** `serial` is his alone, and the same at every start. */
function madeUp(world: World, serial: number, { holds = [idCard], hasLongTermCard, ...own }: Colleague): Traveller {
  const { CustomerName, Sex = 1 } = own
  const year = 1975 + serial % 25
  const order = world.has('flight: passport first', serial) ? [...holds].reverse() : holds
  const ValidityDayStr = world.clock.now().add(6, 'year').format('YYYY-MM-DD')
  const numberOf = (type: number) =>
    type === idCard ? `310104${year}0612${10 + serial % 90}${Sex ? 3 : 4}${serial % 10}` : `${type === 2 ? 'E' : 'C'}${41_000_000 + serial}`
  return {
    Id: serial,
    CustomerId: '',
    ElastName: latin(CustomerName.slice(0, 1)),
    EFirstName: latin(CustomerName.slice(1)),
    Phone: `1390${String(serial).padStart(7, '0')}`,
    Email: '',
    Sex,
    Birthday: `${year}-06-12`,
    AbbreviationId: china,
    IdentityInfos: order.map(type => ({
      IdentityId: serial * 10 + type,
      IdentityType: type,
      IdentityName: identityNames[type]!,
      IdentityNo: numberOf(type),
      ValidityDay: ValidityDayStr,
      ValidityDayStr,
      IsLongTermEffective: Number(type === idCard && !!hasLongTermCard),
    })),
    departments: [],
    NeedTravelForm: 0,
    ...own,
  }
}

const namesake = (world: World, name: string, other?: Colleague) =>
  other && world.has('list: two people have one name', name) ? other.CustomerName : name

/** Those who can sign in come after the others. */
export function staffOf(world: World, enterprise: Enterprise): Traveller[] {
  const { staff } = storeOf(world)
  const departments = departmentsOf(enterprise)
  if (!staff.has(enterprise)) {
    staff.set(enterprise, colleagues.map((colleague, index) => madeUp(world, 1001 + index, {
      CustomerId: colleagueIdAt(index),
      departments: departments.filter((_, place) => place === index % departments.length || (!index && place === 1)),
      ...colleague,
      CustomerName: namesake(world, colleague.CustomerName, colleagues[index - 1]),
    })))
  }
  const all = staff.get(enterprise)!
  for (const [index, { MemberId, person, customer, ...member }] of membersOf(world).all.entries()) {
    if (member.enterprise !== enterprise || all.some(({ CustomerId }) => CustomerId === MemberId)) continue
    all.push(madeUp(world, 2001 + index, {
      CustomerId: MemberId,
      CustomerName: customer.CustomerName,
      Phone: person.phone,
      holds: [1, 2],
      departments: departments.filter(({ DepartmentId }) => member.departments.some(own => own.DepartmentId === DepartmentId)),
      NeedTravelForm: customer.PermittedBook.NeedTravelForm ?? 0,
    }))
  }
  return all
}

/** Outside persons on business, companions in private. */
export function keptBy(world: World, member: Member, isBusiness: boolean): Traveller[] {
  const { kept } = storeOf(world)
  if (!kept.has(member)) {
    const serial = 3001 + membersOf(world).all.indexOf(member) * 10
    kept.set(member, {
      outside: [
        madeUp(world, serial, { CustomerName: namesake(world, '刘洋', colleagues[0]) }),
        madeUp(world, serial + 1, { CustomerName: '高原', holds: [1, 2] }),
      ],
      companions: [
        madeUp(world, serial + 2, { CustomerName: member.customer.CustomerName, Phone: member.person.phone, holds: [1, 2] }),
        madeUp(world, serial + 3, { CustomerName: '夏小满', Sex: 0 }),
      ],
    })
  }
  return kept.get(member)![isBusiness ? 'outside' : 'companions']
}

/** Everybody whom the member can name. */
export const travellersOf = (world: World, member: Member) =>
  [...staffOf(world, member.enterprise), ...keptBy(world, member, true), ...keptBy(world, member, false)]

interface TravellerKey {
  Id?: number | string
  PassengerId?: number | string
  CustomerId?: string
}

export function findTraveller(world: World, member: Member, { Id, PassengerId = Id, CustomerId }: TravellerKey) {
  const id = Number(PassengerId)
  return travellersOf(world, member).find(traveller => CustomerId ? traveller.CustomerId === CustomerId : id > 0 && traveller.Id === id)
}

/** The member as a traveller. In private he is among his own companions, unless he has deleted himself there. */
export function selfOf(world: World, member: Member, isBusiness = true): Traveller {
  const companion = isBusiness ? undefined : keptBy(world, member, false).find(({ Phone }) => Phone === member.person.phone)
  return companion ?? findTraveller(world, member, { CustomerId: member.MemberId })!
}

export const shownPhone = ({ Phone, hidesPhone }: Traveller) => hidesPhone ? Phone.replace(/^(...)..../, '$1****') : Phone

/** As lists and last orders name him, on his first certificate. */
export function asPassenger(traveller: Traveller): PassengerRecord {
  const { Id, CustomerId, CustomerName, EFirstName, ElastName, NeedTravelForm, Message = '', Pop = '', IdentityInfos } = traveller
  const [first] = IdentityInfos
  return {
    Id,
    CustomerId,
    CustomerName,
    Name: CustomerName,
    EFirstName,
    ElastName,
    Phone: shownPhone(traveller),
    NeedTravelForm,
    Usable: !Message && !Pop,
    Message,
    Pop,
    IdentityInfos,
    IdentityId: first?.IdentityId,
    IdentityType: first?.IdentityType,
    IdentityName: first?.IdentityName,
    IdentityNo: first?.IdentityNo,
    DepartmentInfos: traveller.departments.map(({ DepartmentName, PathName }) => ({ DepartmentName, DepartmentFullName: PathName })),
  }
}
