import { isSameId } from '@/common/endpoint'
import type { CoveredPerson } from '@/common/endpoints/applications/applications'
import { costCenterCode, type CostGroup, type CostLine, type CostTrip, type SentCostGroup } from '@/common/endpoints/costs/costModules'
import { isHim } from '@/mixins/applications/coverage'
import type { CostChoice } from './handOver'

export interface CostPerson {
  CustomerId?: string
  Id?: number
  Name?: string
}

export interface CostApplication {
  ProcessInstanceId?: string
  /** Who has written it, and who travels on it, if that is one person. */
  CustomerId?: string
  TravelCustomerId?: string
  TravelPassengers?: CoveredPerson[] | null
}

type Owner = Partial<Pick<CostLine, 'memberId' | 'memberName'>>

/** Outside guests may have no id: their names tell them apart. */
const isSameOwner = ({ memberId = '', memberName = '' }: Owner, other: Owner) =>
  String(memberId) === String(other.memberId ?? '') && (!!memberId || memberName === (other.memberName ?? ''))

export const choiceIn = (choices: CostChoice[], modelCode: string, owner: Owner) =>
  choices.find(choice => choice.modelCode === modelCode && isSameOwner(choice, owner))

/** `isPerTraveller`: each traveller has an application of his own. */
export function tripOf(person: CostPerson, applications: CostApplication[], choices: CostChoice[], isPerTraveller?: boolean): CostTrip {
  const { CustomerId: memberId, Id, Name } = person
  const isHe = ({ CustomerId }: CostPerson) => !!memberId && isSameId(CustomerId, memberId)
  const isHis = ({ CustomerId, TravelCustomerId, TravelPassengers }: CostApplication) =>
    isPerTraveller ? isHe({ CustomerId: TravelCustomerId || CustomerId }) : !!memberId && TravelPassengers?.some(one => isHim(one, person))
  const application = applications.find(isHis)
  const chosenCenter = choiceIn(choices, costCenterCode, { memberId, memberName: Name })
  return {
    memberId,
    tripExternalId: application?.ProcessInstanceId ?? '',
    passengerId: Id ?? 0,
    passengerName: Name ?? '',
    costCenterCode: chosenCenter?.selected.map(({ selectCode }) => selectCode).join() ?? '',
  }
}

export const withLists = ({ members = [], ...group }: SentCostGroup): CostGroup =>
  ({ ...group, members: members.map(({ memberId = '', items = [], ...line }) => ({ ...line, memberId, items })) })

/** The user's choices count only where he may choose. */
export function withChoices(groups: CostGroup[], choices: CostChoice[]): CostGroup[] {
  return groups.map(group => ({
    ...group,
    members: group.members.map((line) => {
      const choice = line.canEdit && choiceIn(choices, group.modelCode, line)
      return choice ? { ...line, items: choice.selected, ...(group.modelCode === costCenterCode && { centerType: 1 }) } : line
    }),
  }))
}

/** A field that depends on others stays for those travellers who have chosen one of its values there. */
export function applicable(groups: CostGroup[]): CostGroup[] {
  return groups.flatMap((group) => {
    const { dependencies, valueDependencies } = group
    if (!dependencies?.length) return group
    const qualified = groups
      .filter(({ modelCode }) => dependencies.includes(modelCode))
      .flatMap(({ members }) => members)
      .filter(({ items }) => items.some(({ selectCode = '' }) => valueDependencies?.includes(selectCode)))
    const members = group.members.filter(line => qualified.some(one => isSameOwner(one, line)))
    return members.length ? { ...group, members } : []
  })
}
