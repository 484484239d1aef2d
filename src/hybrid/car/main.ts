import { startErrorReports } from '../errorReports'
import { startWebPage } from '../start'
import CarHailing from './CarHailing.vue'
import { loadWeChat } from './device'

startErrorReports()
loadWeChat()
startWebPage(CarHailing)
