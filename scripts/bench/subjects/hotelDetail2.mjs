import { pageSizes } from '../tools.mjs'

export const rows = [
  { name: 'Hotel detail 2.0: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product2.0\/hotel\/detail\/detail.vue$/)[0] },
]
