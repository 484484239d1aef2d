import { rowOf } from '../steps.mjs'
import form from './trainNewest.mjs'

/** From the newest list of trains to one of them. */
export default rowOf(form, 'pages/product3.0/train/list')
