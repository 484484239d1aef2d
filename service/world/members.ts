import { createHash } from 'node:crypto'
import type { CustomerIndexReply } from '../../src/common/endpoints/common'
import type { Clock } from './clock'
import type { Enterprise, Enterprises } from './enterprises'
import { createPoints, type PointEntry } from './points'

type Customer = CustomerIndexReply['Data']['Customer']
type PermittedBook = Customer['PermittedBook']

interface Person {
  phone: string
  name: string
  /** What he is there for, in one line. */
  about: string
  /** He has an account in each. */
  worksFor: (keyof Enterprises)[]
  customer?: Partial<Customer>
  mayBook?: Partial<PermittedBook>
  isPrivilegeStaff?: boolean
  /** His sign-in ends after so many minutes. */
  minutesSignedIn?: number
}

/** Everybody one can sign in as. The start command, the desk and the README list them. */
export const people = {
  traveller: {
    phone: '13800000001',
    name: '陈一鸣',
    about: 'Books everything. Two enterprises: the hotel group\'s edition, then the agency\'s own',
    worksFor: ['jiangpan', 'yunqi'],
  },
  approver: {
    phone: '13800000002',
    name: '林晓',
    about: 'Approves orders and bills, and manages the enterprise\'s travel',
    worksFor: ['jiangpan'],
    customer: { IsApprover: true, IsManage: true },
  },
  noHotels: {
    phone: '13800000003',
    name: '周宁',
    about: 'May not book hotels for business, and is told why',
    worksFor: ['jiangpan'],
    mayBook: {
      Hotel: false,
      InternationalHotel: false,
      HotelCanNotBookingMsg: '贵公司暂未开通国内酒店预订，请联系管理员',
      InternationalHotelCanNotBookingMsg: '贵公司暂未开通国际酒店预订，请联系管理员',
    },
  },
  sales: {
    phone: '13800000004',
    name: '吴桐',
    about: 'Sells for the hotel group (role 销售), with accounts in a client\'s enterprise and in the group\'s own. One of his orders has failed',
    worksFor: ['jiangpan', 'veldra'],
    customer: { RoleInfoList: [{ RoleName: '销售' }] },
  },
  owner: {
    phone: '13800000005',
    name: '沈青',
    about: 'Owns a hotel of the group (role 业主)',
    worksFor: ['jiangpan'],
    customer: { RoleInfoList: [{ RoleName: '业主' }] },
  },
  privileged: {
    phone: '13800000006',
    name: '顾远',
    about: 'Privileged staff',
    worksFor: ['jiangpan'],
    isPrivilegeStaff: true,
  },
  finance: {
    phone: '13800000007',
    name: '许安',
    about: 'Finance staff. With VITE_FINANCE_ENTERPRISE_ID=1003 he gets the repayment bill',
    worksFor: ['changning'],
    customer: { IsFinancial: true },
  },
  pointsSaver: {
    phone: '13800000008',
    name: '叶知秋',
    about: 'The agency\'s own edition, points open: the newer home page',
    worksFor: ['yunqi'],
  },
  classic: {
    phone: '13800000009',
    name: '何川',
    about: 'The agency\'s own edition, points closed: the older home page',
    worksFor: ['changning'],
  },
  expiring: {
    phone: '13800000010',
    name: '方可',
    about: 'The service ends his sign-in after two minutes',
    worksFor: ['jiangpan'],
    minutesSignedIn: 2,
  },
  applicant: {
    phone: '13800000011',
    name: '苏晴',
    about: 'Needs a travel application that covers a search before its list opens, and has two',
    worksFor: ['jiangpan'],
    mayBook: { NeedTravelForm: 2, IsNeedTravelBusinessOrderBefore: 1 },
  },
  channel: {
    phone: '13800000219',
    name: '渠道访客',
    about: 'The account under which visitors of the Quvex channel book',
    worksFor: ['quvex'],
  },
} satisfies Record<string, Person>

export type PersonName = keyof typeof people

/** A person's account in one of his enterprises. */
export interface Member {
  person: Person
  enterprise: Enterprise
  MemberId: string
  Token: string
  /** ms; without it the token lasts. */
  tokenEnds?: number
  /** Signs him in from the agency's back office. */
  backLoginToken: string
  customer: Customer
  departments: { DepartmentId: number, DepartmentName: string }[]
  points: PointEntry[]
  /** His own Alipay account: 0 not bound to the enterprise's, 1 bound, 2 on its way */
  alipaySignStatus: number
  /** As a student or teacher: 2 under review. */
  authenticationStatus: number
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

function createMember(person: Person, enterprise: Enterprise, clock: Clock): Member {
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
    departments: [{ DepartmentId: 11, DepartmentName: enterprise.department }],
    points: createPoints(clock),
    alipaySignStatus: 0,
    authenticationStatus: 0,
  }
}

export function createMembers(enterprises: Enterprises, clock: Clock) {
  const all = Object.values<Person>(people).flatMap(person => person.worksFor.map(name => createMember(person, enterprises[name], clock)))

  /** Gives the account as the app gets it. */
  function openSession(member: Member) {
    const { person: { minutesSignedIn }, MemberId, Token, customer, enterprise } = member
    if (minutesSignedIn) member.tokenEnds = clock.now().add(minutesSignedIn, 'minute').valueOf()
    const { EnterpriseId, EnterpriseName } = enterprise.index
    return { EnterpriseId, EnterpriseName, MemberId, MemberName: customer.CustomerName, Token, IsManager: customer.IsManage }
  }

  return {
    all,
    openSession,
    knows: (phone: string) => all.some(({ person }) => person.phone === phone),
    /** The first member of a new enterprise, who manages its travel. */
    register(phone: string, name: string, enterprise: Enterprise) {
      const person = { phone, name, about: '', worksFor: [], customer: { IsManage: true } }
      const member = createMember(person, enterprise, clock)
      all.push(member)
      return member
    },
    /** All accounts of the number. */
    signIn: (phone: string) => all.filter(({ person }) => person.phone === phone).map(openSession),
    withToken(id: unknown, token: unknown) {
      const member = all.find(({ MemberId, Token }) => MemberId === id && Token === token)
      if (!member?.tokenEnds || clock.now().valueOf() < member.tokenEnds) return member
      // From now on only a new sign-in helps.
      Object.assign(member, { Token: digest(member.Token, 'hex'), tokenEnds: undefined })
    },
  }
}
