import { productTypeConfig } from '@/common/products'

const { flight, train } = productTypeConfig

export interface SortOption {
  label: string
  value: number
}
type SortTab = [SortOption, SortOption]

const tab = (first: string, second: string, value: number): SortTab => [{ label: first, value }, { label: second, value: value + 1 }]

/** The two orders of each tab. */
export const sortTabs: Record<number, SortTab[]> = {
  [flight]: [tab('从早到晚', '从晚到早', 0), tab('从低到高', '从高到低', 2)],
  [train]: [tab('出发最早', '出发最晚', 0), tab('耗时最短', '耗时最长', 5)],
}

/** A tap reverses a tab's order; one that was not in use begins with its first. */
export const tapTab = ([first, second]: SortTab, sortValue: number) => sortValue === first.value ? second.value : first.value

/** 0 only with tickets, 1 kind of vehicle, 2 time of day, 3 commonly used, 4 direct only */
type ChipType = 0 | 1 | 2 | 3 | 4
export type ChipValue = string | number | readonly number[]

export interface Chip {
  label: string
  value: ChipValue
  type: ChipType
  isShow: boolean
}

export interface ChipOptions {
  productType: number
  needTravelToolsType: boolean
  needCommolyUsed: boolean
  IsOnlyHaveTicket: boolean
}

const highSpeedTypes = [1, 2] as const

export function chipsOf({ productType, needTravelToolsType, needCommolyUsed, IsOnlyHaveTicket }: ChipOptions): Chip[] {
  const chip = (label: string, value: ChipValue, type: ChipType, isShow = true): Chip => ({ label, value, type, isShow })
  const times = (ending = '') => ['上午', '下午', '晚上'].map((time, index) => chip(time + ending, index + 2, 2))
  const commonlyUsed = (label: string) => chip(label, 'commonlyUsed', 3, needCommolyUsed)

  switch (productType) {
    case flight: return [
      commonlyUsed('优质航班'),
      chip('仅看直飞', 1, 4),
      chip('大机型', 'bigFlight', 1, needTravelToolsType),
      ...times('飞'),
    ]
    case train: return [
      commonlyUsed('常乘车次'),
      chip('仅看有票', 'IsOnlyHaveTicket', 0, IsOnlyHaveTicket),
      chip('高铁动车', highSpeedTypes, 1, needTravelToolsType),
      ...times(),
    ]
    default: return [commonlyUsed('常飞航班/常乘车次'), chip('仅看有票', 'IsOnlyHaveTicket', 0), ...times()]
  }
}

export interface SelectValue {
  type: number
  value?: unknown
}

/** Values of the chips that the page's own state has on. Times go by their value, the others by their type alone. */
export const chosenBy = (selectValues: SelectValue[], chips: Chip[]) => chips
  .filter(chip => selectValues.some(({ type, value }) => chip.type === type && (type !== 2 || String(chip.value) === String(value))))
  .map(({ value }) => value)
