import { GetSettings } from './settings'

/**
 * What is otherwise for members who come through a channel, and the channels (the settings' `RefId`) for which it is.
 * Those whose number differs from one deployment to the next stand in `deployment.ts`.
 */
const rules = {
  /** The channel's own travel standard may hold in place of the enterprise's. */
  ownStandard: [151],
  /** The reply of the hotel's standard check says whether the stay is over it. */
  excessByReply: [151, 154],
  /** Orders belong to the application with which the member came in. */
  presetApplication: [151, 152],
  /** What the member may do is asked without the application. */
  permissionsWithoutApplication: [154],
  withoutCostCenters: [152],
  withoutBookAgain: [151],
  /** Homes lack the car line. */
  withoutCarLine: [152],
  /** The car line shows, and refuses. */
  withoutCars: [162],
  withoutHotelLink: [151, 162],
  withoutHotelPage: [172],
  withoutWayHome: [162, 203],
  withoutBinding: [158],
  /** Members choose between business and private; 0 is no channel. */
  purposeSwitch: [0, 153, 158],
  startsPrivate: [158],
  /** The largest coupon is chosen at the start. */
  largestCoupon: [158],
  monthlyCoupons: [158],
}

export const inChannel = (rule: keyof typeof rules, refId: number | string | undefined = GetSettings().RefId) =>
  rules[rule].includes(Number(refId || 0))
