import { computed, reactive, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, usePage } from '@/kit/page'
import type { PickedReason } from '@/common/endpoints/flight/changeAndRefund'
import { useEntries } from '@/mixins/common/entries'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { pickerPage, takeAskedRow } from '@/mixins/pickers/picker'
import { type ChangeProduct, changeProducts } from './products'

/** What the reason page offers, and the choice before it. */
interface ReasonRecord {
  list?: PickedReason[]
  selected?: Partial<PickedReason>
}

/** The reason page's `type`. */
const types = { change: 1, refund: 2 }
const reasonPages = { flight: '/pages/order3.0/flight/rebook/selectReason', train: '/pages/order3.0/train/common/selectReason' } as const

export const reasonText = (reason?: PickedReason) => reason && (reason.textarea || reason.Reason)

/** A page's reason for changing or returning a ticket, which is picked on a page of its own. */
export function pickedReasonMixin(product: ChangeProduct, purpose: keyof typeof types, list: () => PickedReason[] | undefined) {
  const reason = shallowRef<PickedReason>()
  useEntries().keepAs('reason', () => reason.value, kept => (reason.value = kept))
  const open = pickerPage<PickedReason, ReasonRecord>(reasonPages[product], 'reason', picked => (reason.value = picked))
  const onReasonClick = () => open({ list: list(), selected: reason.value }, { type: types[purpose] })

  return { reason, reasonText: computed(() => reasonText(reason.value)), onReasonClick }
}

/** That page. */
export function reasonPageMixin(product: ChangeProduct) {
  const type = Number(usePage().query.type) || types.change
  const { askToType, otherReasonTitle } = changeProducts[product]
  const chooser = reasonChooser({ title: { [types.change]: '改签原因', [types.refund]: '退票原因' }[type] ?? otherReasonTitle, askToType })
  const { current, answer } = takeAskedRow<PickedReason, ReasonRecord>()
  const kept = draft('reason', (): ReasonRecord =>
    ({ list: chooser.radioItems, selected: { ReasonId: chooser.selectedReasonId, textarea: chooser.textarea } }))()
  const { list, selected: before } = kept ?? current ?? {}
  chooser.offer(list, before?.ReasonId, before?.textarea)

  function handleConfirm() {
    const selected = chooser.choice()
    if (!selected) return
    answer(selected)
    navigateBack()
  }

  return reactive({ chooser, handleConfirm })
}
