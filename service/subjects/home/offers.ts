import { addEventTrackingApi } from '../../../src/common/endpoints/app/config'
import { answer, ok } from '../../machinery/answer'
import { route, svgReply } from '../../machinery/routes'
import { offerPicture } from '../../pictures/offers'
import { paperOf } from '../hotelBooking/insurancePapers'

answer(addEventTrackingApi, () => ok())

route('GET', '/partners/tips', ({ html }) => html(paperOf('出行提示', ['请携带有效身份证件，乘飞机提前两小时、乘火车提前半小时到达。'])))

route('GET', '/images/app/home/market/:file', ({ req }) => svgReply(offerPicture(req.path.slice('/images/'.length))))
