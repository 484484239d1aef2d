import first from './hotelFirst.mjs'

/** A form as members see it whose enterprise books through its finance system. */
export const throughFinance = form => ({
  ...form,
  member: ['projectStaff', 'auditor'],
  settings: random => ({ ...form.settings?.(random), openFinanceSystem: 1 }),
  patience: 15,
})

/** The first generation's hotel form for them. */
export default { ...throughFinance(first), page: 'pages/hotel/writeOrder/financeOrderWrite' }
