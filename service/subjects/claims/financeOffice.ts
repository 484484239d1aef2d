import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { billsOf, moveBill } from '../bills/bills'
import './claims'

// The app has neither an inbox nor buttons for corporate claims: the finance office decides them, here on the desk.
const waiting = (world: World) => billsOf(world).filter(({ type, state }) => type === 8 && state === 'approving')

route('GET', '/desk/corporateClaims', (context, world) =>
  context.json(waiting(world).map(({ no, owner, remark, amount }) => ({ no, writer: owner.person.name, remark, amount }))))

route('POST', '/desk/corporateClaims', async (context, world) => {
  const { no, isApproved } = await context.req.json()
  const bill = waiting(world).find(bill => bill.no === no)
  if (!bill) return context.text('No such claim waits', 404)
  moveBill(world, bill, isApproved ? 'approved' : 'rejected')
  return context.body(null, 204)
})
