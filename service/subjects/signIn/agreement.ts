import { route } from '../../machinery/routes'
import agreement from './agreement.html?raw'

route('GET', '/agreement', ({ html }) => html(agreement))
