import { route, svgReply } from '../../machinery/routes'

/** The app's own samples, which stand in here for a member's screenshots. */
const samples = import.meta.glob<string>('../../../public/static/insurance/*.svg', { query: '?raw', import: 'default', eager: true })

route('GET', '/images/insurance/:name', ({ req }) =>
  svgReply(samples[`../../../public/static/insurance/${req.param('name')}`], { cached: true }))
