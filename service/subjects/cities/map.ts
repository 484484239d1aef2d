import { route, svgReply } from '../../machinery/routes'
import { mapTile } from '../../pictures/mapTiles'

route('GET', '/images/map/:zoom/:column/:row', ({ req }) => {
  const { zoom, column, row } = req.param()
  return svgReply(mapTile(Number(zoom), Number(column), Number(row)), { cached: true })
})
