import { expect, test } from 'vitest'
import { checkNames } from './components'

test('two components of one name stop the build, in whatever folders they lie', () => {
  expect(() => checkNames(['kit/Card.vue', 'common/NvCard.vue'])).not.toThrow()
  expect(() => checkNames(['kit/Card.vue', 'common/cards/Card.vue'])).toThrow('kit/Card.vue and common/cards/Card.vue')
})
