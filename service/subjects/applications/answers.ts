import {
  type ApplicationsParams,
  GetExternalOrderInfos,
  GetExternalOrderInfosForIndex,
} from '../../../src/common/endpoints/applications/applications'
import { answer, ok } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { applications, isFor } from './applications'

const applicationsOf = (_: ApplicationsParams, { world, member }: { world: World, member: Member }) => ok({
  ProcessInstanceList: Object.entries(applications).filter(([, entry]) => isFor(member, entry!)).map(([ProcessInstanceId, application]) => {
    const { from, to, startsIn, endsIn, reason, companions } = application!
    const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
    return {
      ProcessInstanceId,
      ProductType: 0,
      BusinessTripReason: reason,
      TogetherPassengers: companions,
      TravelList: [{
        ProductType: 0,
        IsExpired: false,
        Values: [
          { Name: '出发城市', Value: from },
          { Name: '目的城市', Value: to },
          { Name: '开始时间', Value: day(startsIn) },
          { Name: '结束时间', Value: day(endsIn) },
        ],
      }],
    }
  }),
})
answer(GetExternalOrderInfos, applicationsOf)
answer(GetExternalOrderInfosForIndex, applicationsOf)
