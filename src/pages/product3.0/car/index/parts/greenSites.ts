import { computed, reactive, toRefs, watch } from 'vue'
import { useIndexCarStore } from '@/common/store/indexCar'
import { useTempCarStore } from '@/common/store/tempCar'
import { pointOf, type RidePlace } from '@/mixins/car/ride'
import { type Offered, withOutline } from '../pickUpPoints'

/** The pick-up points around the place last looked up; in a station or airport first the section, then its point. */
export function greenSites(page: { choose(point: RidePlace, isPullWire: boolean): void, offer(offered: Offered): void }) {
  const store = useIndexCarStore()
  const tempCar = useTempCarStore()
  const state = reactive({ step: 1, selectIndex: 0 })
  const detail = computed(() => store.positionDetail)
  const sections = computed(() => detail.value.RecommendChoiceList ?? [])
  const section = computed(() => sections.value[store.recommendStepOneIndex])
  const isAtSections = computed(() => !!detail.value.IsGreenArea && state.step === 1)

  const points = computed((): RidePlace[] => {
    const { IsGreenArea, Regeocode: place, RecommendPointList: recommended = [] } = detail.value
    if (IsGreenArea) return section.value?.SubItemList ?? []
    const isNew = place?.Name && !recommended.some(point => `${pointOf(point)}` === `${pointOf(place)}`)
    return isNew ? [{ ...place, Type: 1, Returnvalue: 'right' }, ...recommended] : recommended
  })

  watch(sections, ({ length }) => (state.step = detail.value.IsGreenArea && length === 1 ? 2 : 1), { immediate: true })
  watch(points, (points) => {
    state.selectIndex = 0
    page.offer(withOutline(points, detail.value))
  })

  function selectPosition(index: number) {
    if (isAtSections.value) store.recommendStepOneIndex = index
    else state.selectIndex = index
    const point = points.value[isAtSections.value ? 0 : index]
    if (point) page.choose(point, !!detail.value.IsGreenArea)
  }

  return reactive({
    ...toRefs(state),
    detail,
    section,
    isAtSections,
    entries: computed(() => isAtSections.value ? sections.value : points.value),
    chosenIndex: computed(() =>
      isAtSections.value ? store.recommendStepOneIndex : detail.value.IsGreenArea ? store.recommendStepTwoIndex : state.selectIndex),
    showBack: computed(() => state.step === 2 && sections.value.length > 1),
    canGoOn: computed(() => !tempCar.isDragging && (isAtSections.value || points.value.length > 0)),
    selectPosition,
  })
}
