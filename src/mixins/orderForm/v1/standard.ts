import { computed, reactive, toRefs } from 'vue'
import { inChannel } from '@/common/channels'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { productTypeConfig } from '@/common/products'
import type { Endpoint, Envelope } from '@/common/request'
import { personKey } from '@/mixins/travellers/person'
import { turn } from '../entries'
import type { Applications } from './applications'
import type { FormBase } from './formBase'
import { type OverRecord, summaryOf, withCleanReasons, withReasons } from './rules'

/** A product's part in the check of the travel standard. */
export interface StandardCheck<Params extends object, Answer extends Envelope> {
  endpoint: Endpoint<Params, Answer>
  params(): Params
  recordsOf(reply: Answer, asked: Params): OverRecord[]
  /** What the reply says of a traveller's right to book and his need of an application. */
  flagsOf(traveller: CheckedTraveller, reply: Answer): CheckedTraveller | undefined
  onChecked?(reply: Answer): void
}

/** The travel standard: who is over it, and for what reason. */
export function standardMixin(form: FormBase, applications: Applications) {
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

  form.keep('reasons', () => state.ResidentOverList, earlier =>
    callbackOverReason(state.ResidentOverList.map(record => withReasons(record, earlier))), turn.checked)

  /** What was said of those who have left would stand as long as the new check fails. */
  function forgetThoseWhoLeft() {
    const here = form.travellersOf().map(personKey)
    const remaining = state.ResidentOverList.filter(({ people }) => people.some(key => here.includes(key)))
    if (remaining.length < state.ResidentOverList.length) setRecords(remaining)
  }

  /** Only the newest check counts, and a failed one changes nothing. */
  async function checkStandard<Params extends object, Answer extends Envelope>(check: StandardCheck<Params, Answer>): Promise<void> {
    if (!form.isTravelBussiness) return
    if (!form.travellersOf().length) {
      form.dropCheck('standard')
      return setRecords([])
    }
    // Its verdicts name nobody.
    if (!inChannel('ownStandard', form.isPlatformDistribution)) forgetThoseWhoLeft()
    const params = check.params()
    const reply = await form.verify('standard', check.endpoint, params, { retry: () => checkStandard(check) })
    if (!reply) return

    setRecords(check.recordsOf(reply, params).map(record => withReasons(record, state.ResidentOverList)))
    const travellers = form.travellersOf()
    for (const traveller of travellers) {
      const flags = check.flagsOf(traveller, reply)
      if (flags) Object.assign(traveller, { IsCanBook: flags.IsCanBook, BookMsg: flags.BookMsg, NeedTravelForm: flags.NeedTravelForm ?? 0 })
    }
    applications.initCostNeedTravelForm(travellers)
    check.onChecked?.(reply)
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
