import { choiceOf } from '../steps.mjs'
import form from './hotelSecond.mjs'

/** From the second generation's page of a hotel to the order form. */
export default choiceOf(form, 'pages/product2.0/hotel/detail/detail')
