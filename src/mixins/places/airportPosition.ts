import { shallowReactive, toRefs } from 'vue'
import { getCurrentCity, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'

/** The city in which the phone is, for the older airport pickers. `isGetCurrentLat`: its block is shown. */
export function airportPositionMixin() {
  const state = shallowReactive({ positionCity: undefined as LocatedCity | undefined, isGetCurrentLat: false })

  async function position() {
    try {
      const positionCity = await getCurrentCity(productTypeConfig.flight)
      Object.assign(state, { positionCity, isGetCurrentLat: !!positionCity.Value })
    }
    catch (error) {
      // Only the service's refusal is told; a phone that has no position is not.
      state.isGetCurrentLat = !!error && typeof error === 'object' && 'Code' in error
      if (state.isGetCurrentLat) tellRefusal(error)
    }
  }

  return { ...toRefs(state), position }
}
