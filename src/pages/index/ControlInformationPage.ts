import { computed, reactive, toRefs } from 'vue'
import { navigateBack, onLoad, onShow } from '@/kit/page'
import { currentTime } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import { GetFinanceTripReason } from '@/common/endpoints/costs/financeReasons'
import { validateBudgetApi } from '@/common/endpoints/enterprise/costCenters'
import { createPayReasonInfoApi, getAlipayPayLinkApi, type PayReason } from '@/common/endpoints/payment/alipay'
import { inform, Toast } from '@/common/feedback'
import { learn } from '@/common/members/answers'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { applicationRow, type TravelApplyBill } from '@/mixins/applications/handOver'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { alipayMixin } from '@/mixins/home/alipay'
import { checkFeePower } from '@/mixins/home/entries'
import { initTripay } from '@/mixins/home/tripay'
import { need } from '@/mixins/orderForm/applicationRules'
import { controlFields, required } from './controlFields'

const businessCardBudget = 110

/** Asks for what the enterprise wants to know of a payment by business card, then opens Alipay. */
export function ControlInformationPage() {
  const fields = reactive(controlFields())
  const opening = openingMixin(async () => Object.assign(fields, controlFields(await learn(initTripay))))
  const { MemberId, CustomerName, MemberName } = GetSettings().MemberInfo ?? {}
  const sending = submitMixin()
  const { openAlipay } = alipayMixin(sending)
  const form = reactive<PayReason>({ consumeReason: '', reasonDesc: '', customerEnterpriseName: '', consumeImageUrlList: [] })
  const state = reactive({ travelBillList: [] as TravelApplyBill[] })
  const reasons = answerMixin(
    () => fields.type ? { businessType: 0, reason: '', pageNum: 1, pageSize: 1000 } : undefined,
    async params => (await $request({ apiName: GetFinanceTripReason, params })).Data?.records ?? [],
    { row: '消费类型', neededIf: () => fields.type === required },
  )
  /** The first, before he has chosen, and where the list no longer has his. */
  const type = computed(() => reasons.value?.find(({ id }) => id === form.consumeReason) ?? reasons.value?.[0])
  let isInAlipay = false

  const entries = useEntries()
  entries.keep(form, 'consumeReason', 'reasonDesc', 'customerEnterpriseName', 'consumeImageUrlList')
  entries.keep(state, 'travelBillList')
  const openApplications = applicationRow(applications => (state.travelBillList = applications))

  onLoad(checkFeePower)
  onLoad(entries.resume)

  onShow(() => {
    if (isInAlipay) navigateBack()
  })

  function chooseApplication(ProcessInstanceId = '') {
    const trip = { departDate: currentTime().format('YYYY/MM/DD') }
    const NeedTravelForm = fields.application === required ? need.required : need.optional
    // The first is missing until a home page has loaded.
    const member = { Name: CustomerName || MemberName, CustomerId: MemberId, NeedTravelForm }
    openApplications({ travellers: [member], trip }, { productType: '', needTravelBill: NeedTravelForm, ProcessInstanceId })
  }

  function missingText() {
    const checks: [field: number, given: unknown, text: string][] = [
      [fields.type, type.value, '消费类型不能为空'],
      [fields.description, form.reasonDesc.trim(), '消费描述不能为空'],
      [fields.customer, form.customerEnterpriseName.trim(), '客户名称不能为空'],
      [fields.application, state.travelBillList.length, '请选择出差申请单'],
      [fields.pictures, form.consumeImageUrlList.length, '图片不能为空'],
    ]
    return checks.find(([field, given]) => field === required && !given)?.[2]
  }

  async function isWithinBudget() {
    const now = currentTime().format('YYYY-MM-DD HH:mm:ss')
    const userDeptAmountList = [{ userId: MemberId, amount: 0 }]
    const params = { BizType: businessCardBudget, OrderDate: now, TravelDate: now, OrderSerialNo: 0, userDeptAmountList }
    const verdict: { overBudget?: boolean, message?: string } = {}
    const check = async () => Object.assign(verdict, (await $request({ apiName: validateBudgetApi, params })).Data)
    if (!await sending.submit(check)) return false
    if (verdict.overBudget) void inform(verdict.message ?? '', '确定')
    return !verdict.overBudget
  }

  async function pay() {
    const isTypeShown = !!type.value
    // One that is optional goes along only if he has chosen it, or it shows.
    const needsType = fields.type === required || !!form.consumeReason
    if (needsType && !await reasons.demand()) return
    const missing = missingText()
    if (missing) return Toast(missing)
    // The type came after the tap, so its row was empty.
    if (needsType && type.value && !isTypeShown) return Toast('请确认消费类型')
    const [application] = state.travelBillList
    const travel = application && { travelOrderNo: application.ProcessInstanceId ?? '' }
    const params: PayReason = { ...form, consumeReason: type.value?.id ?? '', ...travel }
    if (!await isWithinBudget() || !await sending.submit(() => $request({ apiName: createPayReasonInfoApi, params }))) return
    isInAlipay = await openAlipay(getAlipayPayLinkApi, { scanType: 1 })
  }

  return reactive({
    ...toRefs(state),
    ...opening,
    fields,
    form,
    reasons,
    index: computed(() => reasons.value?.findIndex(({ id }) => isSameId(id, type.value?.id)) ?? -1),
    chooseType: (index: number) => void (form.consumeReason = reasons.value![index]!.id),
    chooseApplication,
    pay,
  })
}
