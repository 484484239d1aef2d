import { WaimaiGetDetailUrl } from '../../../src/common/endpoints/meals/takeout'
import { answer, ok } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { paperOf } from '../hotelBooking/insurancePapers'

answer(WaimaiGetDetailUrl, ({ OrderSerialNo }) => ok(`/partners/meals/orders/${OrderSerialNo}`))

route('GET', '/partners/meals/orders/:no', ({ req, html }) =>
  html(paperOf('外卖订单', [`订单号：${req.param('no').replace(/\W/g, '')}`, '菜品与配送进度由外卖平台在这里显示。'])))
