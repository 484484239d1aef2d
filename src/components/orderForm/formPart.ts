import type { Component } from 'vue'
import { soonPart } from '@/kit/asyncPart'
import { partsUnderWay } from '@/mixins/orderForm/firstShow'

/** A late part that stands above others: the form shows itself only with it, unless it takes too long. */
export function formPart<Part extends Component>(loader: () => Promise<{ default: Part }>) {
  let isUnderWay = true
  partsUnderWay.value++
  return soonPart(() => loader().finally(() => {
    if (isUnderWay) partsUnderWay.value--
    isUnderWay = false
  }))
}
