import { computed, reactive, toRefs } from 'vue'
import { claimTypes, CreateCorporateReimbursementBill, GetCorporateReimbursementBillDetail } from '@/common/endpoints/bills/reimbursements'
import { $request } from '@/common/request'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { getAmount } from '@/mixins/claims/amounts'
import { claimGroupsMixin } from '@/mixins/claims/groups'
import { passes } from '@/mixins/orderForm/passes'

/** Costs that the enterprise pays straight to the payee. */
export function CorporateReimbursementCreatePage() {
  const groups = claimGroupsMixin(claimTypes.corporate)
  const enterpriseAmount = computed(() => getAmount(groups.applyList).costAmount)
  const costs = () => groups.applyList.flatMap(({ CostList }) => CostList)
  const form = billFormMixin({
    module: 'corporate',
    source: { type: claimTypes.corporate, classic: GetCorporateReimbursementBillDetail },
    amount: () => enterpriseAmount.value,
    prefill({ AccountDetial, CostDetailList }) {
      if (AccountDetial?.CollectionInfoId) form.CollectionDetail = AccountDetial
      groups.prefillGroups([{ CostDetailList }])
    },
  })

  const submit = () => form.submitBill({
    check: async (): Promise<boolean> => form.has.remark('请输入申请描述')
      && passes(groups.applyList[0]?.CostList.length, '请添加费用明细信息', '费用明细')
      && passes(!costs().some(({ NeedPerfect }) => NeedPerfect), '请完善费用明细', '费用明细')
      && await form.has.account('请提供收款信息')
      && await form.has.department(),
    async send(): Promise<string> {
      const params = {
        ...form.billFields(),
        OtherImages: form.otherImageList,
        CollectionId: form.CollectionDetail.CollectionInfoId!,
        PayAmount: enterpriseAmount.value,
        CostList: costs().map(({ CostId }) => CostId),
      }
      return (await $request({ apiName: CreateCorporateReimbursementBill, params }).catch(groups.onRefused)).Result.BillSerialNo
    },
  })

  return reactive({ ...toRefs(form), ...toRefs(groups), enterpriseAmount, submit })
}
