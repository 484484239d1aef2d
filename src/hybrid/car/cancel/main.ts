import { startWebPage } from '../../start'
import CancelReasons from './CancelReasons.vue'

startWebPage(CancelReasons)
