import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { navigateTo, onShow, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { Get12306PassengerList, type RailPassenger } from '@/common/endpoints/train/account12306'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { chooseMixin } from '@/mixins/pickers/picker'
import { certNoToEdit } from '@/mixins/train/rail/handOver'
import { chosenTravellers, passengerPage, wantedTravellers } from '@/mixins/travellers/handOver'
import { isSelectable, isVerified } from './readiness'

/** What the railway sells on one order, for when no form has named a limit. */
const mostTickets = 5

const asRecord = ({ Id, CustomerId, PassengerName, CertNo, CertType, CertTypeName }: RailPassenger): PassengerRecord => ({
  Id,
  CustomerId: CustomerId || '',
  Name: PassengerName,
  CustomerName: PassengerName,
  IdentityNo: CertNo,
  IdentityType: CertType,
  IdentityName: CertTypeName,
  Usable: true,
})

export function RailPassengerListPage() {
  const { productType } = usePage().query
  const { chosen = [], maxCount = 0, covered = [], applicationIds: ExternalIds = [] } = wantedTravellers.take() ?? {}
  const state = reactive({
    passengers: undefined as RailPassenger[] | undefined,
    /** At first the form's own entries. */
    selectPassengerList: chosen,
    maxCount: maxCount || mostTickets,
    canAddPassenger: true,
    keyword: '',
    failure: undefined as string | undefined,
  })
  state.selectPassengerList = draft('ticks', () => state.selectPassengerList)() ?? state.selectPassengerList
  const isSelected = ({ Id }: RailPassenger) => state.selectPassengerList.some(selected => isSameId(selected.Id, Id))
  const select = (isChosen: typeof isSelected) => (state.selectPassengerList = state.passengers!.filter(isChosen).map(asRecord))

  async function load() {
    state.failure = undefined
    const params = { Name: '', CustomerIds: covered.flatMap(({ CustomerId }) => CustomerId || []), ExternalIds }
    const { PassengerListResp } = await covering(() => $request({ apiName: Get12306PassengerList, params })).catch((error) => {
      state.failure = failureText(error)
      throw error
    })
    const { PassengerList, CanAddPassenger } = PassengerListResp ?? {}
    Object.assign(state, { passengers: PassengerList ?? [], canAddPassenger: CanAddPassenger !== 0, keyword: '' })
    select(isSelected)
  }

  onShow(load)

  function tick(passenger: RailPassenger) {
    if (isSelected(passenger)) return select(other => !isSameId(other.Id, passenger.Id) && isSelected(other))
    if (!isSelectable(passenger)) return
    if (state.selectPassengerList.length >= state.maxCount) return Toast(`最多选择${state.maxCount}人`)
    select(other => isSameId(other.Id, passenger.Id) || isSelected(other))
  }

  const { choose } = chooseMixin<void>(() => chosenTravellers.give({ people: state.selectPassengerList }))
  const confirm = () => state.selectPassengerList.length ? choose() : Toast('请至少选择一个常用旅客')

  const toTravellers = () => navigateTo(passengerPage, { pageFrom: '12306' })

  function edit(passenger: RailPassenger) {
    const { PassengerName: name, CertNo: no, CertType: notype, SexCode: sex, CertTypeName: cardType, CustomerId } = passenger
    if (isVerified(passenger)) return CustomerId ? undefined : toTravellers()
    certNoToEdit.put(no)
    navigateTo('/pages/train/passengerEdit12306/passengerEdit12306', { type: 'edit', name, notype, ptype: 1, sex, cardType })
  }

  return reactive({
    ...toRefs(state),
    isSelecting: productType !== '0',
    newPassengerList: computed(() => state.passengers?.filter(({ PassengerName }) => PassengerName.includes(state.keyword)) ?? []),
    isSelected,
    load,
    tick,
    confirm,
    edit,
    toTravellers,
  })
}
