import { WaimaiGetDetailUrl } from '../../../src/common/endpoints/meals/takeout'
import { answer, ok } from '../../machinery/answer'

answer(WaimaiGetDetailUrl, ({ OrderSerialNo }) => ok(`https://takeout.example/orders/${OrderSerialNo}`))
