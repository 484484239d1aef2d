import { startWebPage } from '../start'
import FaceCheck from './FaceCheck.vue'

startWebPage(FaceCheck)
