import { choiceOf } from '../steps.mjs'
import form from './hotelFirst.mjs'

/** From the first generation's page of a hotel, where each rate has a popup, to the order form. */
export default { ...choiceOf(form, 'pages/hotel/detail/detail'), popup: /取消规则/, but: /^预订 /, taps: [[5, /取消规则/]] }
