import { choiceOf } from '../steps.mjs'
import form from './trainFirst.mjs'

/** From the first generation's page of a train to the order form. */
export default choiceOf(form, 'pages/train/detail/detail')
