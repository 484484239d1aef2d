import { reactive, ref, watch } from 'vue'
import { pages, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type ChangedPassenger, FlightPassengersModify, type TicketHolder } from '@/common/endpoints/flight/changeAndRefund'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { certificateNo, withNameDots } from '@/common/utils/text'
import { ticketHoldersMixin } from '@/mixins/change/flight'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { useEntries } from '@/mixins/common/entries'

export type EditedPassenger = TicketHolder & { modifyName: string, modifyNumber: string }

/** The airline allows one passenger's name or his number. Gives that passenger, or what is wrong. */
export function correctionOf(passengers: EditedPassenger[]): ChangedPassenger | string {
  const corrections = passengers.filter(({ IsOperationable }) => IsOperationable).flatMap((passenger) => {
    const { PassengerId, modifyName, modifyNumber } = passenger
    const changed = {
      PassengerId,
      Name: withNameDots(modifyName.trim()) || passenger.Name,
      IdentityNo: certificateNo(modifyNumber) || passenger.IdentityNo,
    }
    const fields = Number(changed.Name !== passenger.Name) + Number(changed.IdentityNo !== passenger.IdentityNo)
    return fields ? [{ changed, fields }] : []
  })
  const [first] = corrections
  if (!first) return '请填写修改信息'
  if (corrections.length > 1) return '一次只能修改一个乘客'
  return first.fields > 1 ? '姓名和身份证只能修改一项' : first.changed
}

export function FlightModifyNamePage() {
  const page = usePage()
  const passengers = ref<EditedPassenger[]>([])
  const { OrderSerialNo: SerialNo, failure, load, passengerList } = ticketHoldersMixin('change')
  watch(passengerList, (list) => {
    const typed = (id: TicketHolder['PassengerId']) => passengers.value.find(({ PassengerId }) => isSameId(PassengerId, id))
    passengers.value = list.map(passenger => ({ modifyName: '', modifyNumber: '', ...typed(passenger.PassengerId), ...passenger }))
  }, { flush: 'sync' })
  const { send } = changeSubmissionMixin('flight', SerialNo)

  // A certificate's number stays out of storage.
  useEntries().keepAs('names', () => Object.fromEntries(passengers.value.map(one => [one.PassengerId, one.modifyName])), (names) => {
    for (const one of passengers.value) one.modifyName = names[one.PassengerId] ?? ''
  })

  async function handleSubmit() {
    // What he leaves as it is goes along, and may have been corrected since.
    await load()
    if (!pages.includes(page)) return
    const correction = correctionOf(passengers.value)
    if (typeof correction === 'string') return Toast(correction)
    await send({ SerialNo, PassengerList: [correction] }, async (params) => {
      const reply = await $request({ apiName: FlightPassengersModify, params })
      return { ...reply, ...reply.MofifyResponse }
    }, { question: '确认提交改签申请吗？' })
  }

  return reactive({ passengers, failure, load, handleSubmit })
}
