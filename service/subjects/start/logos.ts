import { route, svgReply } from '../../machinery/routes'
import { logoPicture } from '../../pictures/logos'

route('GET', '/images/*', ({ req }) => svgReply(logoPicture(req.path.slice('/images/'.length))))
