import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetNationalityDataList } from '@/common/endpoints/travellers/identity'
import { GetSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { NationalityPage } from './NationalityPage'

test('only the reply to the current text shows, and a choice is handed over', async () => {
  const service = startService()
  service.signIn('traveller')
  const page = openPage(NationalityPage)
  await page.search('xyz')
  expect(page.isShowNoresult).toBe(true)

  const arrive = service.slow(GetNationalityDataList.address)
  const late = page.search('m')
  await page.search('')
  arrive()
  await late
  expect(page).toMatchObject({ searchNationality: [], isShowNoresult: false })

  await page.search('zg')
  page.choose(page.searchNationality[0]!)
  expect(GetSettings().Nationality).toEqual({ AbbreviationId: 1, ChineseName: '中国' })
})
