import { reactive, toRefs } from 'vue'
import { type SubsidyDayRecord, updateTravelSubsidyDayByApproverApi } from '@/common/endpoints/subsidies/reports'
import { Toast } from '@/common/feedback'
import { setMemberId } from '@/common/members/login'
import { $request } from '@/common/request'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import type { changeMixin } from '@/mixins/common/changes'

/** The popup in which an approver changes a day's amount. `act` sends a change and reads the report again. */
export function amountEditor(act: ReturnType<typeof changeMixin>, enterpriseId: string) {
  const state = reactive({ isOpen: false, day: undefined as SubsidyDayRecord | undefined, amount: '', reason: '' })

  async function save() {
    const { day, reason: modifyReason } = state
    const subsidyAmount = formatAmountInput(state.amount)
    if (!day || !subsidyAmount) return Toast('请输入修改金额')
    const params = { id: day.id, modifyReason, subsidyAmount, originSubsidyAmount: day.subsidyAmount }
    await act(async () => {
      await $request({ apiName: updateTravelSubsidyDayByApproverApi, params: setMemberId(params, enterpriseId) })
      state.isOpen = false
    }, undefined, '操作成功')
  }

  return reactive({
    ...toRefs(state),
    open: (day: SubsidyDayRecord) => void Object.assign(state, { isOpen: true, day, amount: '', reason: '' }),
    save,
  })
}
export type AmountEditor = ReturnType<typeof amountEditor>
