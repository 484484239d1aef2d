import type { HotelCondition, HotelSearchData } from './types'

/** A class of hotels: domestic ones have stars, those abroad diamonds. */
export interface StarLevel {
  val: number
  name: string
}

/** Yuan a night. */
interface PriceRange {
  minval: number
  maxval: number
  name: string
}

const Stars: StarLevel[] = [
  { val: 3, name: '三星/准四' },
  { val: 4, name: '四星/准五' },
  { val: 5, name: '五星/豪华' },
]
const internationalStars: StarLevel[] = [
  { val: 3, name: '三钻/舒适' },
  { val: 4, name: '四钻/高档' },
  { val: 5, name: '五钻/豪华' },
]
export const getStarData = (isInternational: boolean) => isInternational ? internationalStars : Stars

const noLimit = 999999

/** From below the first limit to above the last. */
const priceRanges = (limits: number[]): PriceRange[] => [0, ...limits].map((minval, index) => {
  const maxval = limits[index] ?? noLimit
  return { minval, maxval, name: !minval ? `￥${maxval}以下` : maxval === noLimit ? `￥${minval}以上` : `￥${minval}-${maxval}` }
})
const Prices = priceRanges([150, 300, 450, 600, 1000])
const internationalPrices = priceRanges([250, 350, 500, 700, 1000])
export const getPriceData = (isInternational: boolean) => isInternational ? internationalPrices : Prices

/** As the stored search keeps them. */
export type PriceAndStars = Pick<HotelSearchData, 'Price' | 'Stars'>

/** The end of the slider, which stands for every price from there on. */
export const rangMax = 1000

/** The range that the slider's handles mean. */
export const sliderPrice = (min: number, max: number) => max < rangMax ? [min, max] : min ? [min, noLimit] : []

/** A range of the table, or one of the user's own. Nulls and zeros mean none. */
export function priceOf(Price: number[] = [], isInternational = false): PriceRange | undefined {
  if (!Price[0] && !Price[1]) return
  const minval = Price[0] || 0
  const maxval = Price[1] || noLimit
  return getPriceData(isInternational).find(range => range.minval === minval && range.maxval === maxval)
    ?? { minval, maxval, name: maxval === noLimit ? `￥${minval}以上` : `￥${minval}-${maxval}` }
}

export const starConditions = (Stars: number[] = [], isInternational = false): HotelCondition[] => getStarData(isInternational)
  .filter(({ val }) => Stars.includes(val))
  .map(({ val, name }) => ({ Value: `8_${val}`, Name: name, Type: 'star' }))

/** "￥150-300/三星/准四、四星/准五"; empty without a choice. */
export function priceAndStarText({ Price, Stars = [] }: PriceAndStars, isInternational: boolean): string {
  const stars = getStarData(isInternational).filter(({ val }) => Stars.includes(val))
  return [priceOf(Price, isInternational)?.name, stars.map(({ name }) => name).join('、')].filter(Boolean).join('/')
}
