import { setClockBy } from '@/common/clock'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { Post } from '../app'
import { startErrorReports } from '../errorReports'
import { startWebPage } from '../start'
import CarHailing from './CarHailing.vue'
import { loadWeChat } from './device'

startErrorReports()
loadWeChat()
startWebPage(CarHailing)
// Appointments are made in the service's time, and the app's own question may not be answered yet.
void setClockBy(async () => (await Post(GetSystemTime, {}, { isSilent: true }))?.Now)
