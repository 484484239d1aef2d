import dayjs from 'dayjs'
import { costSourceTypes } from '../../../src/common/endpoints/bills/costs'
import {
  detailTravelSubsidyApi,
  pageTravelSubsidyRecordApi,
  type TravelSubsidyDayRow,
  type TravelSubsidyRecord,
  updateBatchTravelSubsidyDetailApi,
} from '../../../src/common/endpoints/subsidies/subsidies'
import { answer, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { addCost, allowanceSource, costOfRecord, fixedCosts, sumOf } from '../accountBook/store'
import { type Application, applicationsOf, covers } from '../applications/applications'
import { type Member, memberPart, ownNumber, readableMembers } from '../members/members'
import { cityAmountOf, meals, withoutMeals } from './standards'

interface Subsidy {
  id: number
  applicationNo: string
  reason: string
  days: TravelSubsidyDayRow[]
}

/** Of the trips that are over, the newest first. The last two trips have a record for each day. */
const subsidiesOf = memberPart((world, member): Subsidy[] => {
  if (member.enterprise.index.EnterpriseId === 1002) return []
  let id = ownNumber(world, member, 7000)
  const isOver = (application: Application) => application.state === 'done' && covers(application, member.MemberId)
  return applicationsOf(world).filter(isOver).flatMap(({ no, reason, trips }, index) => {
    const { to, start, end } = trips[0]!
    const days = Array.from({ length: dayjs(end).diff(start, 'day') + 1 }, (_, day) => ({
      id: ownNumber(world, member, 70000) + index * 100 + day,
      subsidyDate: dayjs(start).add(day, 'day').format('YYYY-MM-DD 00:00:00'),
      subsidyCity: to,
      originalAmount: cityAmountOf(to),
      subsidyAmount: cityAmountOf(to),
      deductProportionVOS: meals.map(({ code, proportion }) => ({ deductType: code, proportion })),
    }))
    return (index < 2 ? days.map(day => [day]).reverse() : [days]).map(days => ({ id: ++id, applicationNo: no, reason, days }))
  })
})

const recordOf = ({ id, applicationNo, reason, days }: Subsidy): TravelSubsidyRecord => ({
  id,
  travelOrderNo: applicationNo,
  billSerialNo: applicationNo,
  startTime: `${days[0]!.subsidyDate.slice(0, 10)} 08:00`,
  endTime: `${days.at(-1)!.subsidyDate.slice(0, 10)} 20:00`,
  travelSubsidyAmount: sumOf(days.map(({ subsidyAmount }) => subsidyAmount)),
  travelReason: reason,
  printLink: `https://print.example/subsidies/${id}`,
})

const hasCost = (world: World, member: Member, { id }: Subsidy) => !!costOfRecord(world, member, costSourceTypes.subsidy, id)

allowanceSource(costSourceTypes.subsidy, (world, member) => subsidiesOf(world, member).map(recordOf))

fixedCosts('subsidies', (world, member) => {
  for (const subsidy of subsidiesOf(world, member).slice(-2)) {
    const { id, travelSubsidyAmount: amount, endTime } = recordOf(subsidy)
    const { applicationNo, reason: remark } = subsidy
    addCost(world, member, { category: '餐补费', amount, payDate: endTime.slice(0, 10), remark, recordIds: [id], applicationNo })
  }
})

answer(pageTravelSubsidyRecordApi, ({ pageIndex, pageSize, isGenerateExpenses }, { world, member }) => {
  const all = subsidiesOf(world, member).filter(subsidy => hasCost(world, member, subsidy) === !!isGenerateExpenses)
  return ok({ pageInfo: { total: all.length, list: pageOf(all, pageIndex, pageSize).map(recordOf) } })
})

answer(detailTravelSubsidyApi, ({ recordId }, { world, member }) => {
  for (const owner of readableMembers(world, member)) {
    const subsidy = subsidiesOf(world, owner).find(({ id }) => id === Number(recordId))
    if (!subsidy) continue
    return ok({ ...recordOf(subsidy), isGenerateExpenses: Number(hasCost(world, owner, subsidy)), travelSubsidyDetailVOS: subsidy.days })
  }
  return refuse('差补记录不存在')
})

// Of what is sent only the meals count: the amounts are the service's own.
answer(updateBatchTravelSubsidyDetailApi, ({ travelSubsidyDetailDTOS: sent }, { world, member }) => {
  const subsidy = subsidiesOf(world, member).find(({ days }) => days.some(({ id }) => id === sent[0]?.id))
  if (!subsidy) return refuse('差补记录不存在')
  if (hasCost(world, member, subsidy)) return refuse('该差补已生成费用，不能修改')
  for (const day of subsidy.days) {
    const row = sent.find(({ id }) => id === day.id)
    if (!row) continue
    day.deductTypes = row.deductTypes?.map(Number) ?? []
    day.subsidyAmount = withoutMeals(day.originalAmount, day.deductTypes)
  }
  return ok()
})
