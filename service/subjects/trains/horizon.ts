import { GetCommonConfig } from '../../../src/common/endpoints/app/config'
import { answerEverybody, okFields } from '../../machinery/answer'

// Days after the fifteenth are not on sale yet, but their tickets can be asked for in advance.
answerEverybody(GetCommonConfig, (_, { world }) =>
  okFields({ FutureCanBookDays: 30, SystemDate: world.clock.now().format('YYYY-MM-DD HH:mm:ss') }))
