/*
 * Defines the people one can sign in as and the shape of their entries. An entry states only what
 * differs from the defaults: createMember makes one account for each enterprise in worksFor and
 * lays customer and mayBook over the usual values. The order of entries counts, since ownNumber
 * multiplies an account's position by 100,000. The traveller's two accounts take positions 0 and 1
 * and the approver's takes 2, so the approver's number 5 becomes 200005. An entry put in the
 * middle shifts the numbers of all accounts after it, so add new people at the end.
 */
import type { CustomerIndexReply } from '../../../src/common/endpoints/member/customerIndex'
import type { Enterprises } from './enterprises'

/**
 * Taken from the endpoint's reply type, so the entries below are checked against the fields that
 * the app reads, and a change there shows up here when types are checked.
 */
export type Customer = CustomerIndexReply['Data']['Customer']
/**
 * Holds more than yes and no: NeedTravelForm is a number, and the hotel permits have messages
 * beside them.
 */
export type PermittedBook = Customer['PermittedBook']

/**
 * Holds for the entries below and also for a person made by register, who gets an empty worksFor
 * because his account is created directly for the new enterprise.
 */
export interface Person {
  /**
   * Must differ between people, since signing in opens the accounts of everyone with that number.
   * Together with the enterprise id it also yields MemberId and the tokens: the traveller's keys
   * are "13800000001 1001" and "13800000001 1002". Another number therefore means other ids, and
   * the old tokens stop working.
   */
  phone: string
  /**
   * Becomes the CustomerName of the person's accounts unless customer brings its own.
   */
  name: string
  /** What this person is good for trying out, in one line. */
  about: string
  /** The enterprises in which the person has an account. */
  worksFor: (keyof Enterprises)[]
  /**
   * Laid over defaults in which the role flags are false. Each account gets its own deep copy, so
   * a change to one account's nested data does not reach the person's other accounts. A
   * PermittedBook given here has no effect, because createMember sets that field afterwards;
   * permits belong in mayBook.
   */
  customer?: Partial<Customer>
  /**
   * Laid over a set that permits everything and has NeedTravelForm 0, so name only the exceptions.
   * For tripDiner, WaimaiWork and WaimaiOther become false while Waimai stays true: an overtime
   * meal is refused, and a meal on a trip passes only with an application id, because
   * NeedTravelForm is 2.
   */
  mayBook?: Partial<PermittedBook>
  isPrivilegeStaff?: boolean
  /** Beside the enterprise's own. */
  furtherDepartments?: { DepartmentId: number, DepartmentName: string }[]
  /** The sign-in expires after this many minutes. */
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
    about: 'Sells for the hotel group (role 销售), with accounts in a client\'s enterprise and in the group\'s. One order has failed',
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
  director: {
    phone: '13800000020',
    name: '郑岚',
    about: 'Approves orders in two enterprises',
    worksFor: ['jiangpan', 'yunqi'],
    customer: { IsApprover: true },
  },
  consultant: {
    phone: '13800000031',
    name: '陆知行',
    about: 'Manages three enterprises: one with points, one where he owes points and the mall is closed, one without points',
    worksFor: ['lanshan', 'beichen', 'changning'],
    customer: { IsManage: true },
  },
  marketer: {
    phone: '13800000032',
    name: '宋沐',
    about: 'Belongs to two departments; in 市场部 she chooses the first approver of her bills',
    worksFor: ['jiangpan'],
    furtherDepartments: [{ DepartmentId: 12, DepartmentName: '市场部' }],
  },
  clerk: {
    phone: '13800000061',
    name: '唐棠',
    about: 'Writes bills in the classic expense module; her bookings ask for a travel application',
    worksFor: ['songling'],
    mayBook: { NeedTravelForm: 2 },
  },
  bookkeeper: {
    phone: '13800000062',
    name: '韩松',
    about: 'Approves bills in the classic expense module',
    worksFor: ['songling'],
    customer: { IsApprover: true },
  },
  treasurer: {
    phone: '13800000040',
    name: '程砚',
    about: 'Manages two enterprises in the hotel group\'s edition: electronic invoices and recharges',
    worksFor: ['haitang', 'xinghe'],
    customer: { IsManage: true },
  },
  accountant: {
    phone: '13800000041',
    name: '温然',
    about: 'Manages an enterprise in the agency\'s own edition: paper invoices, sent by express',
    worksFor: ['yuanfan'],
    customer: { IsManage: true },
  },
  rider: {
    phone: '13800000081',
    name: '江屿',
    about: 'The newer home page reminds him of a ride that he has not paid',
    worksFor: ['yunqi'],
  },
  projectStaff: {
    phone: '13800000071',
    name: '罗青',
    about: 'His enterprise books through its finance system: the first generation opens its finance forms',
    worksFor: ['qinghe'],
  },
  auditor: {
    phone: '13800000072',
    name: '高禾',
    about: 'In the same enterprise; the first generation\'s forms ask her for pictures that prove the trip',
    worksFor: ['qinghe'],
    customer: { IsUploadTravelBusinessCertify: true },
  },
  tripDiner: {
    phone: '13800000095',
    name: '白露',
    about: 'May order meals only on a business trip, under a travel application',
    worksFor: ['jiangpan'],
    mayBook: { WaimaiWork: false, WaimaiOther: false, NeedTravelForm: 2 },
  },
  noMeals: {
    phone: '13800000096',
    name: '谷雨',
    about: 'May order meals only privately',
    worksFor: ['jiangpan'],
    mayBook: { Waimai: false, WaimaiWork: false, WaimaiOther: false },
  },
  channel: {
    phone: '13800000219',
    name: '渠道访客',
    about: 'The account under which visitors of the Quvex channel book',
    worksFor: ['quvex'],
  },
  voyager: {
    phone: '13800000101',
    name: '秦朗',
    about: 'Makes a whole trip from his home page: application, flight, hotel, car, receipt, claim and invoice',
    worksFor: ['tinglan'],
    customer: { IsManage: true },
    mayBook: { NeedTravelForm: 1 },
  },
  supervisor: {
    phone: '13800000102',
    name: '孟舒',
    about: 'Approves the application, the orders and the claim of that trip',
    worksFor: ['tinglan'],
    customer: { IsApprover: true },
  },
  commuter: {
    phone: '13800000012',
    name: '季禾',
    about: 'Needs a travel application, and has two for one trip to 北京, charged to different cost centres',
    worksFor: ['jiangpan'],
    mayBook: { NeedTravelForm: 2 },
  },
} satisfies Record<string, Person>

/**
 * The exact keys survive because people is checked with satisfies; a Record annotation would widen
 * this to string.
 */
export type PersonName = keyof typeof people
