import { choiceOf } from '../steps.mjs'
import form from './trainNewest.mjs'

/** From the newest page of a train to the order form. */
export default choiceOf(form, 'pages/product3.0/train/detail/index')
