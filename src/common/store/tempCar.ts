import { defineStore } from 'pinia'

const state = () => ({
  isDragging: false,
  /** The point last looked up lies in a restricted area. */
  isPointInRing: false,
  /** The start is far from the member. */
  isFarAway: false,
  /** The driver's way to the start. */
  distanceAndTime: { distanceVal: '', distanceUnit: '米', timeVal: '', timeUnit: '分钟' },
})
type State = ReturnType<typeof state>

export const useTempCarStore = defineStore('tempCar', {
  state,
  actions: {
    setCarProperty<Key extends keyof State>({ key, value }: { key: Key, value: State[Key] }) { Object.assign(this, { [key]: value }) },
  },
})
