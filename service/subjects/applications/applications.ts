import type { Member } from '../members/members'
import { people, type PersonName } from '../members/people'

interface Application {
  /** If absent, every member has this application. */
  applicant?: PersonName
  from: string
  to: string
  /** days from today */
  startsIn: number
  endsIn: number
  reason: string
  companions: string
}

/** Approved travel applications, by their order number. */
export const applications: Partial<Record<string, Application>> = {
  SQ20260001: { from: '上海', to: '北京', startsIn: 3, endsIn: 5, reason: '北京客户拜访', companions: '林晓' },
  SQ20260002: { applicant: 'applicant', from: '上海', to: '深圳', startsIn: 8, endsIn: 9, reason: '深圳展会布展', companions: '' },
}

export const isFor = ({ person }: Member, { applicant }: Application) => !applicant || person.phone === people[applicant].phone
