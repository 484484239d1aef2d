/*
 * Makes one row per older train page, giving the gzipped script size of the first match.
 */
import { pageSizes } from '../tools.mjs'

export const rows = Object.entries({
  'Train list 2.0': /product2.0\/train\/list\/list.vue$/,
  'Train form 2.0': /product2.0\/train\/writeOrder\/writeOrder.vue$/,
}).map(([name, page]) => ({ name: `${name}: its script`, unit: 'KB', goal: 45, measure: () => pageSizes(page)[0] }))
