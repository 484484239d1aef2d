/** Yuan a day. */
export const cityAmountOf = (city: string) => /^(北京|上海|广州|深圳)/.test(city) ? 150 : 100

/** What each meal is worth of a day's subsidy. */
export const meals = [
  { code: 1, name: '早餐', proportion: 0.2 },
  { code: 2, name: '午餐', proportion: 0.3 },
  { code: 3, name: '晚餐', proportion: 0.3 },
]

export const toCents = (yuan: number) => Math.round(yuan * 100) / 100

export const withoutMeals = (amount: number, codes: (number | string)[]) =>
  toCents(meals.reduce((left, { code, proportion }) => codes.map(Number).includes(code) ? left - amount * proportion : left, amount))
