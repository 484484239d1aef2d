import type { ConfigType } from 'dayjs'
import { createFaults } from '../faults'
import { createClock } from './clock'
import { createEmployees } from './employees'
import { createEnterprises } from './enterprises'
import { createFrequentlyUsed } from './frequentlyUsed'
import { createHotelOrders } from './hotelOrders'
import { createInvoiceTitles } from './invoiceTitles'
import { createMembers } from './members'
import { createOrders } from './orders'
import { createPasswords } from './passwords'
import { createSignOnCodes } from './signOnCodes'
import { createSms, type Sms } from './sms'
import { createTrains } from './trains'
import { createUploads } from './uploads'
import { createWeChat } from './weChat'

export type { Member } from './members'

/** Made-up records, the same at each start, with every date counted from the world's today. A new subject adds its file and a line here. */
export function createWorld(now?: ConfigType, onSms?: (sms: Sms) => void) {
  const clock = createClock(now)
  const enterprises = createEnterprises()
  return {
    clock,
    enterprises,
    members: createMembers(enterprises, clock),
    passwords: createPasswords(),
    sms: createSms(clock, onSms),
    signOnCodes: createSignOnCodes(),
    weChat: createWeChat(),
    trains: createTrains(clock),
    uploads: createUploads(),
    hotelOrders: createHotelOrders(clock),
    frequentlyUsed: createFrequentlyUsed(),
    orders: createOrders(clock),
    employees: createEmployees(enterprises),
    invoiceTitles: createInvoiceTitles(),
    faults: createFaults(),
  }
}
export type World = ReturnType<typeof createWorld>
