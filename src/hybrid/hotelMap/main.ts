import { startWebPage } from '../start'
import HotelMap from './HotelMap.vue'

startWebPage(HotelMap)
