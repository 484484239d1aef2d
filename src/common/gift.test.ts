import { expect, test } from 'vitest'
import { entryPage, routes } from '@/routes'
import { gift } from '@/kit/draft'
import { currentPage, navigateBack, navigateTo, openPage, startPages } from '@/kit/page'
import { setUpAs } from '@/kit/pageLife'

test('a gift is the next page\'s alone, also after a reload and beside another page of its kind', () => {
  startPages({ routes, entryPage })
  const costs = gift<number>('costs')
  const address = '/components/train/costDetail'
  costs.give(1, () => navigateTo(address))
  const first = currentPage()!
  expect(setUpAs(first, costs.take)).toBe(1)
  first.isLoaded = true
  costs.give(2, () => navigateTo(address, { no: 2 }))
  expect(setUpAs(currentPage()!, costs.take)).toBe(2)
  navigateBack()
  navigateTo('/components/plane/costDetail')
  expect(setUpAs(currentPage()!, costs.take)).toBeUndefined()
  navigateBack()
  // As after a reload.
  navigateBack()
  expect(openPage(() => ({ costs: costs.take() }), {}, 'components/train/costDetail', first.id).costs).toBe(1)
})
