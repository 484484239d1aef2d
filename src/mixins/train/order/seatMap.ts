import { computed, reactive, toRefs, watch } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { ChosenSeat, SeatCell } from '@/common/endpoints/train/bookingTypes'
import { passes } from '@/mixins/orderForm/passes'
import { legName } from './trains'

export interface MapCell extends SeatCell {
  line: number
  id: string
  isSelect: boolean
}

interface Form {
  /** A row of the carriage for each leg; empty where seats cannot be chosen. */
  layouts(): SeatCell[][]
  travellerCount(): number
  /** Which seat is given up for one too many: the first on the map, unless it is told so. */
  dropsLastTapped?: boolean
}

/** The seats that the travellers ask for, on each leg. */
export function seatMapMixin(form: Form) {
  const state = reactive({ checkTripVal: 0 })
  /** The cells' ids, in the order of the taps. */
  const tapped = reactive<string[][]>([[], []])

  /** Travellers sit in at most two rows. */
  const lines = computed(() => [0, 1].slice(0, form.travellerCount()))
  const showSeatList = computed(() => form.layouts().map((layout, trip) => (layout.length ? lines.value : []).map(line =>
    layout.map((cell): MapCell => {
      const id = `${line}_${cell.key}`
      return { ...cell, line, id, isSelect: !!cell.value && tapped[trip]!.includes(id) }
    }))))

  const chosenOn = (trip: number) => showSeatList.value[trip]?.flat().filter(({ isSelect }) => isSelect) ?? []

  // A row that has gone takes its seats along.
  watch(() => lines.value.length, () => tapped.forEach((ids, trip) => {
    const left = chosenOn(trip).map(({ id }) => id)
    tapped[trip] = ids.filter(id => left.includes(id))
  }), { flush: 'sync' })

  function seatClick({ id, value }: MapCell) {
    if (!value) return
    const trip = state.checkTripVal
    const ids = tapped[trip]!
    const without = (gone?: string) => ids.filter(other => other !== gone)
    if (ids.includes(id)) tapped[trip] = without(id)
    else if (ids.length < form.travellerCount()) ids.push(id)
    else tapped[trip] = [...without(form.dropsLastTapped ? ids.at(-1) : chosenOn(trip)[0]?.id), id]
  }

  /** On each leg there are seats for all travellers, or for none. */
  const checkSeatCount = () => form.layouts().every((_, trip, layouts) => passes(
    [0, form.travellerCount()].includes(chosenOn(trip).length),
    `${legName(trip, layouts.length)}请按照乘车人个数选择对应的席位`,
    '选座',
  ))

  return reactive({
    ...toRefs(state),
    showSeatList,
    tapped,
    hasSeatMap: computed(() => form.layouts().some(layout => layout.length)),
    chosenCount: computed(() => chosenOn(state.checkTripVal).length),
    seatClick,
    changeTrip: (trip: number) => void (state.checkTripVal = trip),
    clearSeats: () => void tapped.splice(0, 2, [], []),
    seatsOf: (trip: number): ChosenSeat[] => chosenOn(trip).map(({ line, key }) => ({ Line: line, Type: key })),
    checkSeatCount,
    inTapOrder: (trip: number) => tapped[trip]!.flatMap(id => chosenOn(trip).filter(cell => isSameId(cell.id, id))),
  })
}
export type SeatMap = ReturnType<typeof seatMapMixin>
