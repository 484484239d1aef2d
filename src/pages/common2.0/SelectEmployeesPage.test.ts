import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { chosenApprover, openLevel } from '@/mixins/approvalFlow/handOver'
import { colleagueId } from '../../../service/subjects/travellers/staff'
import { openGiven, refuse, startService } from '../../../service/testing'
import { SelectEmployeesPage } from './SelectEmployeesPage'

test('it opens with the person and the maximum that it is given, also when the first answer is lost', async () => {
  const service = startService()
  service.signIn('traveller')
  service.failNext(getCustomerBaseInfoListApi.address)
  const designatedPersons = ['张敏', '孙悦'].map(colleagueId)
  const level = { designatedPersons, checkCustomerId: designatedPersons[1], checkCustomermaxCount: 3 }
  const page = openGiven(openLevel, level, SelectEmployeesPage)
  await page.fire('load')
  await page.search('')
  expect([page.chosen?.Customer?.CustomerName, page.maxCount]).toEqual(['孙悦', 3])
})

test('one of the designated persons is chosen; a failure keeps the list and a late reply changes nothing', async () => {
  const service = startService()
  const { address } = getCustomerBaseInfoListApi
  service.signIn('traveller')
  const chosen = vi.fn()
  const form = openPage(() => ({ stop: chosenApprover.onGiven(chosen) }))
  const page = openGiven(openLevel, { AuditLevel: 2, designatedPersons: ['张敏', '孙悦'].map(colleagueId) }, SelectEmployeesPage)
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
  await form.fire('show')
  expect([page.persons.length, chosen.mock.calls]).toMatchObject([1, [[{ AuditLevel: 2, AuditorName: '张敏' }]]])
})
