import { bill, day, nameOfCenter, nameOfDepartment, row, same } from '../compare.mjs'

const vehicles = { 1: '飞机', 2: '火车', 3: '其它', 4: '自驾' }

/** An application for a business trip. */
export default {
  member: ['traveller', 'marketer', 'applicant', 'clerk', 'voyager', 'pointsSaver'],
  open: ['/pages/bill/CreateTravelApplyBill'],
  page: 'pages/bill/CreateTravelApplyBill',
  submit: /^提交$/,
  patience: 20,
  sends: 'CreateTrevalApplyBill',
  search: ['上海', '北京', '杭州', '虹桥'],
  taps: [[4, /城市|出发地|目的地|时间|增加明细|删除/], [3, /同行人|开票单位|成本中心|项目中心|部门|包含酒店/]],
  look: (_, page) => ({
    includesHotel: !!page.querySelector('[role=switch][aria-checked=true]'),
    otherVehicles: [...page.querySelectorAll('[aria-label=交通工具名称]')].map(({ value }) => value),
  }),
  compare(shown, sent, world) {
    const { rows, cards } = shown
    const { projectsOf } = world.subject('costs/records')
    const project = projectsOf(world.world, world.member.enterprise).find(({ ProjectId }) => ProjectId === sent.ProjectId)
    const staff = world.subject('travellers/travellers').staffOf(world.world, world.member.enterprise)
    const peers = sent.PeerList.map(({ PeerId }) => staff.find(({ CustomerId }) => CustomerId === PeerId)?.CustomerName)
    const { cities } = world.subject('cities/cities')
    const codeOf = name => cities.find(city => city.name === name)?.id ?? 0
    return [
      bill(shown, sent, world),
      same('number of trips', cards.length, sent.Trevals.length),
      sent.Trevals.flatMap((trip, index) => {
        const { rows = {}, chosen = {} } = cards[index] ?? {}
        const isDrive = trip.VehicleType === 4
        return [
          same('vehicle', chosen.交通工具, vehicles[trip.VehicleType]),
          same('there and back', chosen.单程往返, trip.TripRoundType === 2 ? '往返' : '单程'),
          same('from', isDrive ? rows.出发地 : rows.出发城市, isDrive ? trip.Depart : trip.LeaveCity),
          same('to', isDrive ? rows.目的地 : rows.到达城市, isDrive ? trip.Destination : trip.ArriveCity),
          // Where their list was refused, the names go alone.
          Number(trip.ArriveCityCode)
            ? same('codes', [trip.LeaveCity, trip.ArriveCity].map(codeOf), [trip.DepartCityCode ?? 0, trip.ArriveCityCode].map(Number))
            : [],
          day('start', rows.开始时间, trip.LeaveDate),
          day('end', rows.结束时间, trip.ArriveDate),
        ].flat()
      }),
      same('other vehicles', shown.otherVehicles, sent.Trevals.map(({ VehicleOther }) => VehicleOther).filter(Boolean)),
      row('companions', rows.同行人, peers.length > 3 ? `${peers.slice(0, 3).join('、')}等${peers.length}人` : peers.join('、')),
      row('invoice title', rows.开票单位, sent.InvoiceTitle),
      sent.IsNeedCostCenter ? row('cost centre', rows.成本中心, nameOfCenter(sent.CostCenter, world)) : [],
      row('project', rows.项目中心, project?.ProjectName ?? ''),
      row('budget', rows.费用部门, nameOfDepartment(sent.BudgetDepartmentId, world) ?? ''),
      same('hotels', shown.includesHotel, sent.IsEstimatedCostIncludeHotel),
    ]
  },
}
