import { expect, test } from 'vitest'
import { priceOf, sliderPrice } from './priceAndStar'

test.each([
  [0, 1000, undefined],
  [300, 1000, { minval: 300, maxval: 999999, name: '￥300以上' }],
  [0, 150, { minval: 0, maxval: 150, name: '￥150以下' }],
  [200, 800, { minval: 200, maxval: 800, name: '￥200-800' }],
])('the slider from %i to %i', (min, max, price) => {
  expect(priceOf(sliderPrice(min, max))).toEqual(price)
})
