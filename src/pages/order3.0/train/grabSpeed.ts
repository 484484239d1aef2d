import { isSameId } from '@/common/endpoint'
import { type GrabPackage, grabTicketSpeedIds } from '@/common/endpoints/train/tickets'
import { sumYuan } from '@/common/utils/money'

const top = 3
const light = 4
const names: Partial<Record<number, string>> = { [top]: '极速', [light]: '光速' }

/** What is offered to a grab that has the level at `current`; that is −1 when its package is none of the levels. */
export function upgradeOffer(levels: GrabPackage[], current: number) {
  const place = Math.min(current < top ? top : light, levels.length - 1)
  const recommended = levels[place]
  const name = names[place] ?? recommended?.Title.slice(0, 2)
  const faster = levels.slice(current + 1).map(level => ({ ...level, payPrice: sumYuan(level.Price, -(levels[current]?.Price ?? 0)) }))
  const usual = current < top ? grabTicketSpeedIds.TOP : grabTicketSpeedIds.LIGHT
  return {
    recommended,
    headline: faster.length ? `推荐升至${name}抢票` : `${name}抢票中`,
    faster,
    preselected: (faster.find(({ ProductId }) => isSameId(ProductId, usual)) ?? faster.at(-1))?.ProductId,
  }
}
export type UpgradeOffer = ReturnType<typeof upgradeOffer>
