import { rowOf } from '../steps.mjs'

const page = 'pages/product2.0/hotel/list/list'
const settings = () => ({ isInternationalHotel: true, internationalHotelSearchData: { CityId: '5_3187', CityName: '曼谷' } })

/** From the list of hotels abroad to one of them. */
export default rowOf({ settings, open: [`/${page}`, /店）$/] }, page)
