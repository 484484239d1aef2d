import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { linkApplication, putCosts } from '@/common/travel/reimbursementDraft'
import { addCost, type CostDraft } from '../../../../service/subjects/accountBook/store'
import { costRow } from '../../../../service/subjects/accountBook/views'
import { unitAccounts } from '../../../../service/subjects/billAccounts/accounts'
import { startService } from '../../../../service/testing'
import { CorporateReimbursementCreatePage } from './CorporateReimbursementCreatePage'

test('a corporate claim is checked in order, and sends the costs of every group', async () => {
  const service = startService()
  const member = service.signIn('clerk')
  const form = openPage(CorporateReimbursementCreatePage)
  await Promise.all([form.fire('load'), form.fire('show')])
  function put(index: number, draft: CostDraft) {
    putCosts(form.applyList[index]!, [costRow(service.world, addCost(service.world, member, draft))])
  }

  const steps = {
    请输入申请描述: () => (form.Remark = ' 展会物料'),
    请添加费用明细信息() {
      form.addApplyDetail()
      put(0, { amount: 10.1, category: '办公用品' })
      put(1, { amount: 20.2 })
    },
    请完善费用明细: () => put(1, { amount: 20.2, category: '会议费' }),
    请提供收款信息: () => (form.CollectionDetail = unitAccounts[0]!),
  }
  for (const [message, mend] of Object.entries(steps)) {
    await form.submit()
    expect(dialogs.toast?.title).toBe(message)
    await mend()
  }
  await form.fire('show')
  form.otherImageList = ['/stand.jpg']
  await form.submit()

  const CostList = form.applyList.map(group => group.CostList[0]!.CostId)
  expect(service.sent('CreateCorporateReimbursementBill')).toEqual([{
    Remark: ' 展会物料',
    DepartmentId: 11,
    OtherImages: ['/stand.jpg'],
    CollectionId: 9001,
    PayAmount: '30.30',
    CostList,
    IsTravelBussiness: 1,
  }])
  expect(form.showsApproval).toBe(false)
})

test('a corporate claim has no application, so a cost that was made under one bars no others', async () => {
  startService().signIn('clerk')
  const form = openPage(CorporateReimbursementCreatePage)
  await Promise.all([form.fire('load'), form.fire('show')])
  // What the import does with such a cost.
  linkApplication(form.applyList[0]!, { BillSerialNo: 'SQ20260301' })
  await form.importCosts(0)
  expect(addressOf(currentPage()!)).toBe('/pages/bill/accountBook/accountBookImport/accountBookImport?billType=8')
})
