import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { globalData } from '@/common/globalData'
import { takeApprover } from '@/mixins/approvalFlow/handOver'
import { colleagueId } from '../../../service/subjects/travellers/staff'
import { refuse, startService } from '../../../service/testing'
import { SelectEmployeesPage } from './SelectEmployeesPage'

test('one of the designated persons is chosen; a failure keeps the list and a late reply changes nothing', async () => {
  const service = startService()
  const { address } = getCustomerBaseInfoListApi
  service.signIn('traveller')
  globalData.designatedPersons = ['张敏', '孙悦'].map(colleagueId)
  const page = openPage(SelectEmployeesPage)
  await page.fire('load')
  page.confirm()
  expect(dialogs.toast?.title).toBe('请选择人员')

  service.answerNext(address, refuse('系统繁忙'))
  await page.search('孙')
  expect([page.persons.length, dialogs.toast?.title]).toEqual([2, '系统繁忙'])
  const arrive = service.slow(address)
  const late = page.search('孙')
  await page.search('张')
  arrive()
  await late

  page.chosen = page.persons[0]
  page.confirm()
  expect([page.persons.length, takeApprover()?.Customer?.CustomerName]).toEqual([1, '张敏'])
})
