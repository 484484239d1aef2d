import { bottomSubmitMixin, type SubmitHost } from './bottomSubmit'
import { type DidiHost, didiTravelInformationMixin } from './didiTravelInformation'
import { type PanelHost, processPanelMixin } from './processPanel'
import { travelInformationMixin } from './travelInformation'

export type CarOrderHost = SubmitHost & DidiHost & PanelHost

/** All that the car page needs to turn a choice of cars into an order, and to follow it. */
export function carOrderMixin(page: CarOrderHost) {
  const travel = travelInformationMixin(page)
  return { travel, didiForm: didiTravelInformationMixin(page), bar: bottomSubmitMixin(page, travel), panel: processPanelMixin(page) }
}
