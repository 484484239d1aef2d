import { FetchTicekt } from '../../../src/common/endpoints/car/didi'
import { WaimaiGetDetailUrl } from '../../../src/common/endpoints/meals/takeout'
import { answer, ok } from '../../machinery/answer'

answer(FetchTicekt, ({ OrderSerialNo }) => ok({ WebAppEntryUrl: `https://car.example/orders/${OrderSerialNo}` }))
answer(WaimaiGetDetailUrl, ({ OrderSerialNo }) => ok(`https://takeout.example/orders/${OrderSerialNo}`))
