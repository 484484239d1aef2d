import { rowOf } from '../steps.mjs'
import newest from './trainNewest.mjs'

const page = 'pages/train/list/list'

/** From the first generation's list of trains to one of them. */
export default rowOf({ ...newest, open: [`/${page}`, /^[GDK]\d+次$/] }, page)
