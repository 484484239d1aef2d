import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { chosenFor } from '@/mixins/pickers/picker'
import { refuse, reloadPage, startService } from '../../../../service/testing'
import { carDepartmentMixin } from './department'

test('a chosen department can be changed though the look-up after a reload was refused', async () => {
  const service = startService()
  service.signIn('marketer')
  const open = () => reactive(carDepartmentMixin(() => true))
  const first = openPage(open)
  await first.demandDepartment()
  first.selectDep()
  chosenFor('department').give({ selectId: 12, selectName: '市场部' })
  navigateBack()
  await first.fire('show')

  service.answerNext('GetMyDepartments', refuse('请稍候'))
  const { page } = reloadPage(first, open)
  await expect.poll(() => dialogs.toast?.title).toBe('请稍候')
  expect(page.DepartmentId).toBe(12)
  page.selectDep()
  await expect.poll(() => page.canEditDepart).toBe(true)
  page.selectDep()
  expect([page.DepartmentId, currentPage()!.route]).toEqual([12, 'components/common/list'])
})
