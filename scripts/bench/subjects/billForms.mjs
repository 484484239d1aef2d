import { pageSizes } from '../tools.mjs'

const forms = /pages\/(bill|expenseControl)\/(.*Create\w+|repaymentApplication\/edit)\.vue$/

export const rows = [{ name: 'Bill form: its script, largest', unit: 'KB', goal: 35, measure: () => Math.max(...pageSizes(forms)) }]
