import { createHash } from 'node:crypto'
import { type World, worldPart } from '../../machinery/world'
import { type Enterprise, enterprisesOf } from './enterprises'
import { type Customer, people, type PermittedBook, type Person } from './people'

/** A person's account in one of his enterprises. */
export interface Member {
  person: Person
  enterprise: Enterprise
  MemberId: string
  Token: string
  /** When the token expires, in ms; never if absent. */
  tokenEnds?: number
  /** Signs the member in from the agency's back office. */
  backLoginToken: string
  customer: Customer
  departments: { DepartmentId: number, DepartmentName: string }[]
}

const everything: PermittedBook = {
  Car: true,
  CarTemp: true,
  CarWork: true,
  Hotel: true,
  InternationalHotel: true,
  Flight: true,
  InternationalFlight: true,
  Train: true,
  Waimai: true,
  WaimaiWork: true,
  WaimaiOther: true,
  HotelDays: 0,
  FlightDays: 0,
  NeedTravelForm: 0,
}

/** Ids and tokens look like the real ones and are the same at each start, so that a restart signs nobody out. */
const digest = (text: string, form: 'base64' | 'hex') => createHash('md5').update(text).digest(form)

function createMember(person: Person, enterprise: Enterprise): Member {
  const key = `${person.phone} ${enterprise.index.EnterpriseId}`
  return {
    person,
    enterprise,
    MemberId: digest(key, 'base64'),
    Token: digest(`token of ${key}`, 'hex'),
    backLoginToken: digest(`back-login token of ${key}`, 'hex'),
    customer: {
      CustomerName: person.name,
      IsManage: false,
      IsApprover: false,
      IsFinancial: false,
      IsHasPhone: true,
      IsZorvelTravelStandard: false,
      ...structuredClone(person.customer),
      PermittedBook: { ...everything, ...person.mayBook },
    },
    departments: [{ DepartmentId: 11, DepartmentName: enterprise.department }, ...person.furtherDepartments ?? []],
  }
}

export const membersOf = worldPart((world) => {
  const { clock } = world
  const enterprises = enterprisesOf(world)
  const all = Object.values<Person>(people).flatMap(person => person.worksFor.map(name => createMember(person, enterprises[name])))

  /** Starts a session and returns the account in the form that the app receives. */
  function openSession(member: Member) {
    const { person: { minutesSignedIn }, MemberId, Token, customer, enterprise } = member
    if (minutesSignedIn) member.tokenEnds = clock.now().add(minutesSignedIn, 'minute').valueOf()
    const { EnterpriseId, EnterpriseName } = enterprise.index
    return { EnterpriseId, EnterpriseName, MemberId, MemberName: customer.CustomerName, Token }
  }

  return {
    all,
    openSession,
    knows: (phone: string) => all.some(({ person }) => person.phone === phone),
    /** The first member of a new enterprise, who manages its travel. */
    register(phone: string, name: string, enterprise: Enterprise) {
      const person = { phone, name, about: '', worksFor: [], customer: { IsManage: true } }
      const member = createMember(person, enterprise)
      all.push(member)
      return member
    },
    /** Signs in all accounts of the phone number. */
    signIn: (phone: string) => all.filter(({ person }) => person.phone === phone).map(openSession),
    withToken(id: unknown, token: unknown) {
      const member = all.find(({ MemberId, Token }) => MemberId === id && Token === token)
      if (!member?.tokenEnds || clock.now().valueOf() < member.tokenEnds) return member
      // The token has expired: replace it, so that the member must sign in again.
      Object.assign(member, { Token: digest(member.Token, 'hex'), tokenEnds: undefined })
    },
  }
})

/** Many records are made alike for every member. This makes his own number from the first member's. */
export const ownNumber = (world: World, member: Member, number: number) => membersOf(world).all.indexOf(member) * 100_000 + number

/** Whose records he may read: his own, and as an approver those of his enterprise. */
export const readableMembers = (world: World, member: Member) => membersOf(world).all.filter(other =>
  other === member || (member.customer.IsApprover && other.enterprise === member.enterprise))

/** Like `worldPart`, for records that each member has of his own: `pointsOf(world, member)`. */
export function memberPart<Part>(make: (world: World, member: Member) => Part): (world: World, member: Member) => Part {
  const partsOf = worldPart(() => new Map<Member, Part>())
  return (world, member) => {
    const parts = partsOf(world)
    if (!parts.has(member)) parts.set(member, world.clock.atStart(() => make(world, member)))
    return parts.get(member)!
  }
}
