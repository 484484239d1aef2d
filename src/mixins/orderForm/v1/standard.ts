import { computed, reactive, toRefs } from 'vue'
import { inChannel } from '@/common/channels'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { productTypeConfig } from '@/common/products'
import type { Endpoint, Envelope } from '@/common/request'
import { turn } from '../entries'
import type { Applications } from './applications'
import type { CostCenters } from './costCenters'
import type { FormBase } from './formBase'
import { type OverRecord, summaryOf, withCleanReasons, withReasonsOf } from './rules'

/** A product's part in the check of the travel standard. */
export interface StandardCheck<Params extends object, Answer extends Envelope> {
  endpoint: Endpoint<Params, Answer>
  /** Those who are judged, as the form holds them now. */
  passengers(): CheckedTraveller[]
  params(): Params
  recordsOf(reply: Answer, asked: Params): OverRecord[]
  /** The record of the last check that stood for the same people: its reasons carry over. */
  earlierOf(record: OverRecord, place: number, earlier: OverRecord[]): OverRecord | undefined
  /** What the reply says of a passenger's right to book and his need of an application. */
  flagsOf(passenger: CheckedTraveller, reply: Answer): CheckedTraveller | undefined
  onChecked?(reply: Answer): void
}

/** The travel standard: who is over it, and for what reason. */
export function standardMixin(form: FormBase, applications: Applications, costs: CostCenters) {
  const state = reactive({ isOver: false, ResidentOverList: [] as OverRecord[], isWritingReason: false })
  const isRoundTrip = form.lineType === 2
  const overReasonInfo = computed(() => summaryOf(state.ResidentOverList, isRoundTrip || form.productType === productTypeConfig.hotel))

  function callbackOverReason(records: OverRecord[]) {
    state.ResidentOverList = records.map(withCleanReasons)
  }

  function setRecords(records: OverRecord[]) {
    state.isOver = records.some(({ IsOver, IsBackOver }) => IsOver || IsBackOver)
    callbackOverReason(records)
  }

  form.keep('reasons', () => state.ResidentOverList, earlier => callbackOverReason(state.ResidentOverList.map(record =>
    withReasonsOf(record, earlier.find(({ CustomerNames }) => CustomerNames === record.CustomerNames)))), turn.checked)

  /** Only the newest check counts, and a failed one changes nothing. */
  async function checkStandard<Params extends object, Answer extends Envelope>(check: StandardCheck<Params, Answer>): Promise<void> {
    if (!form.isTravelBussiness) return
    if (!check.passengers().length) {
      form.dropCheck('standard')
      costs.clearCostCenters()
      return setRecords([])
    }
    const params = check.params()
    const reply = await form.verify('standard', check.endpoint, params, { retry: () => checkStandard(check) })
    if (!reply) return

    const earlier = state.ResidentOverList
    setRecords(check.recordsOf(reply, params).map((record, place) => withReasonsOf(record, check.earlierOf(record, place, earlier))))
    const passengers = check.passengers()
    for (const passenger of passengers) {
      const flags = check.flagsOf(passenger, reply)
      if (flags) Object.assign(passenger, { IsCanBook: flags.IsCanBook, BookMsg: flags.BookMsg, NeedTravelForm: flags.NeedTravelForm ?? 0 })
    }
    applications.initCostNeedTravelForm(passengers)
    check.onChecked?.(reply)
    await costs.getCostCenter(passengers)
  }

  return reactive({
    ...toRefs(state),
    overReasonInfo,
    /** The channel judges by a standard of its own: it names nobody, and its enterprises pay no excess. */
    isChannelStandard: computed(() => inChannel('ownStandard', form.isPlatformDistribution) && !form.isZorvelTravelStandard),
    checkStandard,
    setRecords,
    callbackOverReason,
    writeOverReason: () => void (state.isWritingReason = true),
  })
}
