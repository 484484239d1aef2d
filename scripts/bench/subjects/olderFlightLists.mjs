/*
 * Turns three list pages into benchmark rows, each reporting the gzipped script size of the first
 * built page that matches its pattern.
 */
import { pageSizes } from '../tools.mjs'

export const rows = Object.entries({
  'Flight list 2.0': /product2.0\/flight\/list\/list.vue$/,
  'Flights abroad, one way': /national_flight\/list\/list.vue$/,
  'Flights abroad, round trip': /national_flight\/list\/list_go_back.vue$/,
}).map(([name, page]) => ({ name: `${name}: its script`, unit: 'KB', goal: 45, measure: () => pageSizes(page)[0] }))
