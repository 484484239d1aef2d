import { computed, reactive, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, navigateTo, usePage } from '@/kit/page'
import type { PickedReason } from '@/common/endpoints/flight/changeAndRefund'
import { globalData } from '@/common/globalData'
import { useEntries } from '@/mixins/common/entries'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { type ChangeProduct, changeProducts } from './products'

/** What the reason page offers, and the choice before and after it. */
interface ReasonRecord {
  list?: PickedReason[]
  selected?: Partial<PickedReason>
  type?: number
}

declare module '@/common/globalData' {
  interface GlobalData {
    flightReason?: ReasonRecord
    trainReason?: ReasonRecord
  }
}

/** The reason page's `type`. */
const types = { change: 1, refund: 2 }
const reasonPages = { flight: '/pages/order3.0/flight/rebook/selectReason', train: '/pages/order3.0/train/common/selectReason' } as const

export const reasonText = (reason?: PickedReason) => reason && (reason.textarea || reason.Reason)

/** A page's reason for changing or returning a ticket, which is picked on a page of its own. */
export function pickedReasonMixin(product: ChangeProduct, purpose: keyof typeof types, list: () => PickedReason[] | undefined) {
  const field = `${product}Reason` as const
  const reason = shallowRef<PickedReason>()
  let isAsking = false
  const entries = useEntries()
  entries.keepAs('reason', () => ({ picked: reason.value, isAsking }), (kept) => {
    reason.value = kept.picked
    isAsking = kept.isAsking
  })

  function onReasonClick() {
    isAsking = true
    globalData[field] = { list: list() ?? [], selected: reason.value ?? {}, type: types[purpose] }
    navigateTo(reasonPages[product], { type: types[purpose] })
  }

  entries.onReturn(() => {
    const record = globalData[field]
    if (isAsking && record?.selected?.ReasonId) reason.value = record.selected as PickedReason
    if (isAsking && record) record.selected = {}
    isAsking = false
  })

  return { reason, reasonText: computed(() => reasonText(reason.value)), onReasonClick }
}

/** That page. */
export function reasonPageMixin(product: ChangeProduct) {
  const field = `${product}Reason` as const
  const type = Number(usePage().query.type) || types.change
  const { askToType, otherReasonTitle } = changeProducts[product]
  const chooser = reasonChooser({ title: { [types.change]: '改签原因', [types.refund]: '退票原因' }[type] ?? otherReasonTitle, askToType })
  const kept = draft('reason', (): ReasonRecord =>
    ({ list: chooser.radioItems, selected: { ReasonId: chooser.selectedReasonId, textarea: chooser.textarea } }))()
  const { list, selected: before } = kept ?? globalData[field] ?? {}
  chooser.offer(list, before?.ReasonId, before?.textarea)

  function handleConfirm() {
    const selected = chooser.choice()
    if (!selected) return
    globalData[field] = { ...globalData[field], selected }
    navigateBack()
  }

  return reactive({ chooser, handleConfirm })
}
