import { startWebPage } from '../start'
import OnlineChat from './OnlineChat.vue'

startWebPage(OnlineChat)
