import { applications, costs, department, same } from '../compare.mjs'
import { isVisible, textOf } from '../page.mjs'
import newest, { kinds } from './carNewest.mjs'

/** The newest car page, where only DiDi's cars are chosen among all: its order goes to DiDi. */
export default {
  ...newest,
  // Whoever has joined DiDi's enterprise, where both suppliers are open.
  member: ['traveller', 'applicant', 'voyager', 'commuter', 'privileged', 'marketer'],
  prepare: (_subject, _world, { enterprise }) => (enterprise.configs[19] = '2,3'),
  sends: 'order/SubmitOrder',
  but: /^上海$|清空|^获取加入|滴滴企业版官方|^开始打车$/,

  async look(hand, page) {
    const boxes = [...page.querySelectorAll('section[aria-label] [role=checkbox]')].filter(box => isVisible(box) && !/全选/.test(textOf(box)))
    const isDidi = box => /滴滴/.test(textOf(box))
    const isChosen = box => box.getAttribute('aria-checked') === 'true'
    const wrong = boxes.find(box => isChosen(box) && !isDidi(box)) ?? (boxes.some(isChosen) ? undefined : boxes.find(isDidi))
    if (!wrong) return newest.look(hand, page)
    await hand.tap(wrong)
    return false
  },

  compare(shown, sent, world) {
    const way = sent.AddressInfo
    const rule = world.subject('cars/booking').regulations.find(({ RegulationId }) => RegulationId === sent.RegulationId)
    const kind = kinds[shown.chosen.用车类型]
    const isPrivate = shown.chosen.用车类型 === '因私'
    // What hangs on the rules comes with them.
    const isEarly = !shown.rows.用车制度
    return [
      same('start', shown.from?.name, way.StartAddress),
      same('destination', shown.to?.name, way.EndAddress),
      same('start on the map', shown.from?.at, [way.StartLongitude, way.StartLatitude].join()),
      same('destination on the map', shown.to?.at, [way.EndLongitude, way.EndLatitude].join()),
      same('time', /现在/.test(shown.time) ? '' : shown.time, (sent.UseTime ?? '').slice(5)),
      same('contact', world.member.person.name, sent.ContacterInfo?.Name),
      same('contact phone', shown.phone, sent.ContacterInfo?.Phone),
      same('business', Number(!isPrivate), sent.IsTravelBussiness),
      isPrivate
        ? []
        : [
            kind ? same('use type', kind[0], sent.CarUseType) : [],
            isEarly ? [] : same('rule', shown.rows.用车制度, rule?.RegulationName),
            department(shown, sent.DepartmentId, world),
            sent.ExternalBusinessOrderIds.length ? applications(shown, sent.ExternalBusinessOrderIds, world) : [],
            costs(shown, sent.CostCenterListV2),
            isEarly ? [] : same('reason', shown.rows.用车事由, sent.Reason),
            same('reason of the change', shown.rows.行程变更, sent.TravelChangeReason),
          ].flat(),
    ]
  },
}
