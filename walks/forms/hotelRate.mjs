import { choiceOf } from '../steps.mjs'
import form from './hotelNewest.mjs'

/** From the newest page of a hotel to the order form. */
export default choiceOf(form, 'pages/product3.0/hotel/detail/detail')
