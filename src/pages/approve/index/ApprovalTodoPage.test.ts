import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetApproveOrderList } from '@/common/endpoints/approval/lists'
import { startService } from '../../../../service/testing'
import { ApprovalTodoPage } from './ApprovalTodoPage'

test('each letter searches, but a field that is emptied by hand keeps what was found', async () => {
  const service = startService()
  service.signIn('approver')
  const page = openPage(ApprovalTodoPage)
  await page.fire('load')
  for (const text of ['F2', ' ', '']) await page.search(text)
  expect([page.list.rows.length, service.calls(GetApproveOrderList.address).map(({ body }) => body.FilterStr)]).toEqual([1, ['', 'F2']])
})
