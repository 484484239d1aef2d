import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import { refuse, reloadPage, startService } from '../../../../service/testing'
import { carDepartmentMixin } from './department'

test('a chosen department can be changed though the look-up after a reload was refused', async () => {
  const service = startService()
  service.signIn('marketer')
  const open = () => reactive(carDepartmentMixin())
  const first = openPage(open)
  await first.getCarDepartmentName()
  first.selectDep()
  changeSettings({ travelTepItem: { selectId: 12, selectName: '市场部' } })
  navigateBack()
  await first.fire('show')

  service.answerNext('GetMyDepartments', refuse('请稍候'))
  const { page } = reloadPage(first, open)
  await page.getCarDepartmentName()
  expect(page.DepartmentId).toBe(12)
  page.selectDep()
  await expect.poll(() => page.canEditDepart).toBe(true)
  page.selectDep()
  expect([page.DepartmentId, currentPage()!.route]).toEqual([12, 'components/common/list'])
})
