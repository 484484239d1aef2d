import { startWebPage } from '../start'
import OnlinePay from './OnlinePay.vue'
import { moveIntoShell } from './surroundings'

if (!moveIntoShell()) startWebPage(OnlinePay)
