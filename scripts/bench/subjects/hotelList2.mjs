import { pageSizes } from '../tools.mjs'

export const rows = [
  { name: 'Hotel list abroad: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product2.0\/hotel\/list\/list.vue$/)[0] },
]
