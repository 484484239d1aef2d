import { deployment } from '@/common/deployment'
import type { FlightInfo } from '@/common/endpoints/hotel/bookingTypes'
import { GetSettings } from '@/common/settings'
import { passes } from '@/mixins/orderForm/passes'

export const ticketFields = [
  { name: 'ticketNo', label: '机票票号', prompt: '请输入机票票号' },
  { name: 'depart', label: '出发地', prompt: '请填写出发地' },
  { name: 'arrive', label: '目的地', prompt: '请填写目的地' },
  { name: 'date', label: '起飞日期', prompt: '请选择起飞日期' },
  { name: 'filghtNo', label: '航班号', prompt: '请填写航班号' },
] as const

/** What the user says of the flight with which a rate is sold. */
export type FlightTicket = Record<typeof ticketFields[number]['name'], string>

export const emptyTicket = (): FlightTicket => ({ ticketNo: '', depart: '', arrive: '', date: '', filghtNo: '' })

/** Nothing while a field is empty; the user is asked for the last of those. */
export function getInputData(ticket: FlightTicket): FlightInfo | undefined {
  const missing = ticketFields.findLast(({ name }) => !ticket[name])
  if (missing) return void passes(false, missing.prompt, missing.label)
  return { FlightNo: ticket.filghtNo, TicketNo: ticket.ticketNo, DepCity: ticket.depart, ArrCity: ticket.arrive, DepDate: ticket.date }
}

/** Some members have to state that room and flight are sold together. */
export function isShowCheckMessage() {
  const { MemberId = '', EnterpriseId = '' } = GetSettings().MemberInfo ?? {}
  return deployment.checkMessageMemberList.includes(`${MemberId}@${EnterpriseId}`)
}
