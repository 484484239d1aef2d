import { pageSizes } from '../tools.mjs'

export const rows = [
  { name: 'Flight form: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product3.0\/flight\/writeOrder\/writeOrder.vue$/)[0] },
]
