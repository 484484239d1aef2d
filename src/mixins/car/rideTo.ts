import { gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import type { CarPlace } from '@/common/store/positionDetail'

export const destination = gift<Partial<CarPlace>>('destination')

/** Opens the car page for a ride there. */
export const rideTo = (place: Partial<CarPlace>) => destination.give(place, () => navigateTo('/pages/product3.0/car/index/index'))
