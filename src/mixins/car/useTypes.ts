import { inform } from '@/common/feedback'
import type { AppConfig } from '@/common/store/config'
import type { UseTypeItem } from './ride'

export const useTypeKeys = { business: 1, temporary: 3 }
export const workPlaceScene = 2

export type ReasonSwitches = Pick<AppConfig, 'temporaryCarNotNeedReason' | 'carReasonRequiredCode'>

/** Whether the enterprise wants a reason for such a ride. */
export function needsReason({ UseType, SceneType }: UseTypeItem, config: ReasonSwitches) {
  if (UseType === useTypeKeys.temporary) return !config.temporaryCarNotNeedReason
  const scene = SceneType || 1
  return UseType === useTypeKeys.business && scene <= workPlaceScene && config.carReasonRequiredCode.includes(String(scene))
}

/** Tells that the travel policy forbids a use type or a regulation. */
export function mayChoose(isUsable: boolean | undefined, name = '') {
  if (!isUsable) void inform(`根据贵司的差旅标准，您目前不能使用${name}用车功能`)
  return !!isUsable
}
