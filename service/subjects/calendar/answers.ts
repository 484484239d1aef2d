import { getHolidayCalendarApi } from '../../../src/common/endpoints/app/holidays'
import { answerEverybody, ok } from '../../machinery/answer'
import { holidays } from './holidays'

answerEverybody(getHolidayCalendarApi, ({ month = 12 }, { world }) => ok(holidays(world.clock.now(), month)))
