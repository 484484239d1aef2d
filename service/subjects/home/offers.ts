import { addEventTrackingApi } from '../../../src/common/endpoints/app/config'
import { answer, ok } from '../../machinery/answer'
import { route, svgReply } from '../../machinery/routes'
import { offerPicture } from '../../pictures/offers'

answer(addEventTrackingApi, () => ok())

route('GET', '/images/app/home/market/:file', ({ req }) => svgReply(offerPicture(req.path.slice('/images/'.length))))
