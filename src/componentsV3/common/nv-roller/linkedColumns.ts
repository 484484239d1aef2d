import { computed, reactive, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'

export interface RollerEntry {
  text: string
  value: number
}

export interface RollerColumn {
  /** Tells a screen reader what it is: "年份". */
  name: string
  /** What it offers after the choices in the columns before it. */
  entries(...above: RollerEntry[]): RollerEntry[] | Promise<RollerEntry[]>
  /** The position after the entries change. Without this the column keeps its value if it can, else goes to the start. */
  place?(entries: RollerEntry[], position: number, above: RollerEntry[]): number
}

interface Wheel {
  entries: RollerEntry[]
  value?: number
}

const positionIn = (entries: RollerEntry[], value?: number) => entries.findIndex(entry => isSameId(entry.value, value))

/** Picker columns that each depend on those before. While one is loading or has failed, it and the later ones are empty. */
export function linkedColumns(columns: () => RollerColumn[]) {
  const state = reactive({
    wheels: [] as Wheel[],
    /** The index of the column that has not loaded. */
    missing: undefined as number | undefined,
    hasFailed: false,
  })
  let latest = 0

  /** Fewer than there are columns when one has nothing to offer. */
  const chosen = computed(() => state.wheels.flatMap(({ entries, value }) => entries.filter(entry => entry.value === value)))

  function start(values: number[]) {
    state.wheels = columns().map((_, index) => ({ entries: [], value: values[index] }))
    return fill(0)
  }

  function turn(index: number, value: number) {
    state.wheels[index]!.value = value
    return fill(index + 1)
  }

  async function fill(first: number) {
    const run = ++latest
    Object.assign(state, { missing: undefined, hasFailed: false })
    for (const [index, column] of columns().entries()) {
      if (index < first) continue
      const above = chosen.value.slice(0, index)
      let entries = above.length === index ? column.entries(...above) : []
      if (entries instanceof Promise) {
        state.missing = index
        for (const wheel of state.wheels.slice(index)) wheel.entries = []
        try {
          entries = await entries
        }
        catch (error) {
          if (run !== latest) return
          state.hasFailed = true
          throw error
        }
        if (run !== latest) return
        state.missing = undefined
      }
      const wheel = state.wheels[index]!
      const before = positionIn(wheel.entries, wheel.value)
      const same = positionIn(entries, wheel.value)
      const position = column.place && (before >= 0 || same < 0) ? column.place(entries, Math.max(before, 0), above) : Math.max(same, 0)
      Object.assign(wheel, { entries, value: entries[position]?.value })
    }
  }

  return reactive({
    ...toRefs(state),
    chosen,
    start,
    turn,
    /** Reloads the column that failed. */
    retry: () => fill(state.missing!),
    /** Ignores the replies that are still pending. */
    stop: () => void latest++,
  })
}
