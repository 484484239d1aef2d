import { GetPublicMessages } from '../../../src/common/endpoints/home/notices'
import { answer, ok } from '../../machinery/answer'
import { people } from '../members/people'

const messages = [
  { MsgId: 2, MsgTitle: '出行提醒', MsgContent: '近期出行人数较多，请提前预订，并预留充足的安检和换乘时间。' },
  { MsgId: 1, MsgTitle: '服务时间调整', MsgContent: '人工客服已改为全天服务。' },
]

/** Only one member has messages, since each holds him up for five seconds. */
answer(GetPublicMessages, (_, { member }) => ok({ PublicMessages: member.person === people.marketer ? messages : [] }))
