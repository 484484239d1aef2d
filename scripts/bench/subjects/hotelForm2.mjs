import { pageSizes } from '../tools.mjs'

const form = /product2.0\/hotel\/writeOrder\/writeOrder.vue$/

export const rows = [{ name: 'Hotel form 2.0: its script', unit: 'KB', goal: 45, measure: () => pageSizes(form)[0] }]
