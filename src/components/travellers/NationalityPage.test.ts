import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { GetNationalityDataList } from '@/common/endpoints/travellers/identity'
import { chosenNationality } from '@/mixins/travellers/handOver'
import { startService } from '../../../service/testing'
import { NationalityPage } from './NationalityPage'

test('only the reply to the current text shows, and a choice is handed over', async () => {
  const service = startService()
  service.signIn('traveller')
  const chosen = vi.fn()
  const form = openPage(() => ({ stop: chosenNationality.onGiven(chosen) }))
  const page = openPage(NationalityPage)
  const search = (text: string) => {
    page.SearchValue = text
    return page.KeyInput()
  }
  await search('xyz')
  expect(page.searchNoResult).toBe(true)

  const arrive = service.slow(GetNationalityDataList.address)
  const late = search('m')
  await search('')
  arrive()
  await late
  expect(page).toMatchObject({ SearchData: [], searchNoResult: false })

  await search('zg')
  page.choose(page.SearchData[0]!)
  await form.fire('show')
  expect(chosen.mock.lastCall).toEqual([{ AbbreviationId: 1, ChineseName: '中国' }])
})
