import { type World, worldPart } from '../../machinery/world'
import { ownApplicationNo } from '../applications/applications'
import { type Enterprises, enterprisesOf } from '../members/enterprises'
import { type Member, membersOf } from '../members/members'
import { people, type PersonName } from '../members/people'
import { type ApprovalLevel, feedApprovals, fixedLevels, takesPartIn } from './approvals'
import { minutesAllowed, moveOn, moveTo } from './life'
import { productOf } from './products'
import { hasFailed, type Order, type OrderBase, type OrderDetails, type Product } from './record'

/** What is left out gets its usual value: the booker travels alone, privately, and can pay at once. */
export type OrderDraft<Of extends Product = Product> = {
  [Name in Of]: Partial<OrderBase> & Pick<OrderBase, 'booker' | 'lines'> & {
    product: Name
    details: OrderDetails[Name]
    /** With any, it waits for approval first. */
    levels?: ApprovalLevel[]
  }
}[Of]

function made(world: World, no: string, { levels = [], ...draft }: OrderDraft): Order {
  const { booker, createdAt = world.clock.now(), state = levels.length ? 'approving' : 'toPay', since = createdAt } = draft
  const { name, phone } = booker.person
  const minutes = minutesAllowed[state]
  const order: Order = {
    no,
    createdAt,
    state,
    since,
    deadline: minutes ? since.add(minutes, 'minute') : undefined,
    isInternational: false,
    travellers: [{ name }],
    contact: { name, phone },
    selfPaid: 0,
    earnedPoints: 0,
    cashBack: 0,
    giveBack: [],
    ...draft,
  }
  if (!levels.length) return order

  const outcome = levels.some(({ decision }) => !decision) ? 'withdrawn' : 'approved'
  order.approval = {
    kind: 'order',
    no,
    type: productOf(order).type,
    businessId: `TB${no}`,
    submitter: booker,
    createdAt,
    levels,
    state: state === 'approving' ? 'waiting' : state === 'rejected' ? 'rejected' : outcome,
    settle: isApproved => moveTo(world, order, isApproved ? 'toPay' : 'rejected'),
  }
  return order
}

/** Puts an order into the world as it stands at the start. */
export type Fix = <Of extends Product>(no: string, draft: OrderDraft<Of>) => Order<Of>

const fixtures = new Map<string, (fix: Fix, world: World) => void>()

/** Declares orders with which every world starts. `subject` names the group. */
export function fixedOrders(subject: string, make: (fix: Fix, world: World) => void) {
  fixtures.set(subject, make)
}

function addOddities(world: World, order: Order) {
  const { no, approval, travellers, lines, state, business, booker } = order
  if (approval && world.has('approval: two requests under one order', no)) {
    const levels = approval.levels.map(level => ({ ...level }))
    order.otherApproval = { ...approval, businessId: `${approval.businessId}B`, levels, settle: () => {} }
  }
  if (business && world.has('order: booked under an application', no)) {
    order.business = { applicationIds: [ownApplicationNo(world, booker, state === 'done' ? 101 : 1)], ...business }
  }
  if (state !== 'confirmed' || (order.product !== 'train' && order.product !== 'flight')) return
  if (world.has('order: a dear ticket', no)) for (const line of lines) if (/fare/i.test(line.kind)) line.price *= 4
  if (travellers.length > 1 && world.has('order: tickets at two prices', no)) {
    travellers.forEach((traveller, index) => (traveller.tier = Number(index === 1)))
    const place = lines.findIndex(({ kind }) => /fare/i.test(kind))
    const fare = lines[place]!
    lines.splice(place, 1, { ...fare, count: fare.count - 1, tier: 0 }, { ...fare, price: fare.price + 120.5, count: 1, tier: 1 })
  }
  if (order.product === 'train' && world.has('order: a ticket changed before', no)) order.details.isChanged = true
  if (travellers.length > 1 && world.has('order: one ticket returned before', no)) {
    travellers.at(-1)!.isRefunded = true
    lines.push({ kind: 'refund', name: '退票退款', price: -100, count: 1 })
  }
}

function madeOrders(world: World) {
  const orders: Order[] = []
  const fix = (no: string, draft: OrderDraft) => {
    if (orders.some(order => order.no === no)) throw new Error(`Two orders have the number ${no}`)
    const order = made(world, no, { ...draft, levels: fixedLevels(world, no, draft.levels) })
    addOddities(world, order)
    const isPaid = ['paid', 'confirmed', 'cancelling', 'done'].includes(order.state)
    if (isPaid) order.payment ??= { type: order.business ? 97 : 1, at: order.since }
    orders.push(order)
    return order
  }
  for (const make of fixtures.values()) make(fix as Fix, world)
  return orders
}

const newestFirst = (one: Order, other: Order) => other.createdAt.diff(one.createdAt)
const storeOf = worldPart(world => ({ orders: madeOrders(world).sort(newestFirst), created: 0 }))

/** An order that the start has made and whose time is running or over begins anew, unless somebody has approved or paid it. */
export function restartDeadline(world: World, no: string) {
  const { orders } = storeOf(world)
  const isTimed = ({ state, deadline, approval }: Order) => (deadline || state === 'expired') && approval?.state !== 'approved'
  const place = orders.findIndex(order => order.no === no && isTimed(order))
  const fresh = madeOrders(world).find(order => order.no === no)
  if (place < 0 || !fresh) return
  orders[place] = fresh
  orders.sort(newestFirst)
}

/** Everybody's orders as they stand now, the newest first. */
export function ordersOf(world: World): readonly Order[] {
  const { orders } = storeOf(world)
  for (const order of orders) moveOn(world, order)
  return orders
}

const bookedOf = worldPart(() => ({ at: '', applications: new Set<string>() }))
/** Whether something is booked under an application. Every look at one asks, so the orders are searched once for each moment. */
export function isBooked(world: World, applicationNo: string) {
  const booked = bookedOf(world)
  const at = `${world.clock.now().valueOf()} ${storeOf(world).created}`
  if (booked.at !== at) {
    const ids = ordersOf(world).filter(order => !hasFailed(order)).flatMap(({ business }) => business?.applicationIds ?? [])
    Object.assign(booked, { at, applications: new Set(ids) })
  }
  return booked.applications.has(applicationNo)
}

/** For its approval. */
export const requestsOf = ({ approval, otherApproval }: OrderBase) => [approval, otherApproval].filter(request => !!request)

feedApprovals('order', world => ordersOf(world).flatMap(order => requestsOf(order)))

export function createOrder<Of extends Product>(world: World, draft: OrderDraft<Of>): Order<Of> {
  const store = storeOf(world)
  const no = `${productOf(draft).letter}${20269000 + ++store.created}`
  const order = made(world, no, draft as OrderDraft)
  store.orders.unshift(order)
  return order as Order<Of>
}

/** Whoever's it is. With `product`, an order of another product is none. */
export const orderWithNo = <Of extends Product = Product>(world: World, no: string, product?: Of) =>
  ordersOf(world).find(order => order.no === no && (!product || order.product === product)) as Order<Of> | undefined

export const isOrderOf = (member: Member) => ({ booker }: OrderBase) => booker === member

/** One that the member has booked, and so may pay, change or cancel. */
export function ownOrder<Of extends Product = Product>(world: World, member: Member, no: string, product?: Of) {
  const order = orderWithNo(world, no, product)
  return order?.booker === member ? order : undefined
}

/** One that he may look at: he booked it, travels on it, approves it, or is a colleague to whom the booker sent his link. */
export function visibleOrder<Of extends Product = Product>(world: World, member: Member, no: string, product?: Of, bookerId?: string) {
  const order = orderWithNo(world, no, product)
  if (order?.booker.enterprise !== member.enterprise) return undefined
  const { booker, travellers, approval } = order
  const isHis = booker === member || travellers.some(({ name }) => name === member.person.name)
  return isHis || booker.MemberId === bookerId || (approval && takesPartIn(member, approval)) ? order : undefined
}

/** A person's account, in his first enterprise unless another is named. */
export function memberNamed(world: World, name: PersonName, at: keyof Enterprises = people[name].worksFor[0]!): Member {
  const enterprise = enterprisesOf(world)[at]
  return membersOf(world).all.find(member => member.person === people[name] && member.enterprise === enterprise)!
}

/** For the calls beside a detail, which do not name the booker: an order of the member's enterprise, unless it is private. */
export function colleaguesOrder<Of extends Product = Product>(world: World, member: Member, no: string, product?: Of) {
  const order = orderWithNo(world, no, product)
  return visibleOrder(world, member, no, product, order?.business && order.booker.MemberId)
}

export const noSuchOrder = '订单不存在'
