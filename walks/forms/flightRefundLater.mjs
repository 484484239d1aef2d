import { pass } from '../clock.mjs'
import now from './flightRefund.mjs'

/** A form that he leaves open for hours and days: the nearer the journey, the more it costs to change or cancel it. */
export const leftOpen = form => ({ ...form, more: [[3, (_, random) => pass(random.of([5, 20, 40]) * 3_600_000)]] })

export default leftOpen(now)
