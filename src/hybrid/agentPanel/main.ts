import { startErrorReports } from '../errorReports'
import { startWebPage } from '../start'
import AgentPanel from './AgentPanel.vue'

startErrorReports()
startWebPage(AgentPanel)
