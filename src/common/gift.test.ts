import { expect, test } from 'vitest'
import { entryPage, routes } from '@/routes'
import { choice, gift, restoresUntil } from '@/kit/draft'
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

test('a choice goes to the page that has opened the picker, once, and after its entries are back', async () => {
  startPages({ routes, entryPage })
  const seat = choice<string>('seat')
  const heard: string[] = []
  const listen = (name: string) => () => ({ stop: seat.onGiven(value => void heard.push(`${name} ${value}`)) })
  openPage(listen('other'))
  const form = openPage(listen('form'))
  navigateTo('/components/train/costDetail')
  seat.give('01A')
  navigateBack()
  await form.fire('show')
  await form.fire('show')
  expect(heard).toEqual(['form 01A'])

  navigateTo('/components/train/costDetail')
  seat.give('02F')
  // The phone ends the app before he comes back.
  const { id } = form.close()
  const again = openPage(() => {
    restoresUntil(Promise.resolve().then(() => heard.push('entries')))
    return listen('again')()
  }, {}, undefined, id)
  await again.fire('show')
  expect(heard).toEqual(['form 01A', 'entries', 'again 02F'])
})
