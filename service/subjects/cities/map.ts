import { route, svgReply } from '../../machinery/routes'
import { mapTile, streetRoute } from '../../pictures/mapTiles'

route('GET', '/images/map/:zoom/:column/:row', ({ req }) => {
  const { zoom, column, row } = req.param()
  return svgReply(mapTile(Number(zoom), Number(column), Number(row)), { cached: true })
})

route('GET', '/images/map/route', (context) => {
  const point = (name: string) => {
    const [longitude = 0, latitude = 0] = (context.req.query(name) ?? '').split(',').map(Number)
    return { longitude, latitude }
  }
  return context.json(streetRoute(point('from'), point('to')).map(({ longitude, latitude }) => [longitude, latitude]))
})
