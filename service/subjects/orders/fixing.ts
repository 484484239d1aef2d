/*
 * Gives the products a small kit for writing orders relative to the world's clock: times, approval
 * levels, and a booker with his trip. The result of by is meant to be spread into an order draft,
 * beside the product's own fields.
 */
import type { Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { Enterprises } from '../members/enterprises'
import { people, type PersonName } from '../members/people'
import type { ApprovalLevel } from './approvals'
import { memberNamed } from './orders'
import type { Business } from './record'

/** What the products' fixed orders are put together from. */
export function fixing(world: World) {
  // Read once, so all times from one kit share the same moment, even if the clock is set later.
  const now = world.clock.now()
  const auditor = (name: PersonName) => ({ name: people[name].name, phone: people[name].phone })

  return {
    now,
    /** So many days from today, at "HH:mm". */
    at: (days: number, time: string) => now.startOf('day').add(days, 'day').hour(Number(time.slice(0, 2))).minute(Number(time.slice(3))),
    ago: (minutes: number) => now.subtract(minutes, 'minute'),
    auditor,
    // Leaving out isAgreed makes a level still undecided, while false makes a refusal.
    level: (name: PersonName, isAgreed?: boolean, at: Dayjs = now): ApprovalLevel =>
      ({ approver: auditor(name), decision: isAgreed === undefined ? undefined : { isAgreed, at } }),

    /** He books a business trip for himself. */
    by(name: PersonName, business: Partial<Business> = {}, at?: keyof Enterprises) {
      const booker = memberNamed(world, name, at)
      const passengerName = booker.person.name
      const { department } = booker.enterprise
      const costCenters = [{ modelName: '成本中心', members: [{ passengerName, items: [{ selectName: department }] }] }]
      // What the caller passes in business comes last and replaces these defaults whole,
      // costCenters included.
      return {
        booker,
        business: { department, reason: '客户拜访', costCenters, ...business },
        travellers: [{ name: passengerName, id: 1, identityName: '身份证', identityNo: '310101********1037', room: 1 }],
      }
    },
  }
}
