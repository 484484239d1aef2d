import { computed, reactive, toRefs } from 'vue'
import { onLoad, onShow } from '@/kit/page'
import { GetSegmentsInfos } from '@/common/endpoints/flight/cabins'
import { GetFlightOrderSubmit } from '@/common/endpoints/flight/firstForm'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { pick } from '@/common/utils/pick'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { passengersMixin } from '@/mixins/flight/v1/form/passengers'
import { type FlightPriceDetail, insuranceLines, serviceLines, sumOfCharges } from '@/mixins/flight/v1/form/priceDetail'
import { loadRules, onInfoRefused, takeTerms } from '@/mixins/flight/v1/form/submitInfo'
import { bookingValidationMixin } from '@/mixins/orderForm/v1/bookingValidation'
import { flightStandardMixin } from '@/mixins/orderForm/v1/tickets'
import { flightAbroadSubmissionMixin } from './flightAbroadSubmission'
import { newTicket } from './ticket'

/** The first generation's form for a ticket abroad: one fare, one way or there and back. */
export function FlightWriteOrderInternationalPage() {
  const kit = bookingValidationMixin({ productType: productTypeConfig.flight, isChargedAsOne: true })
  const ticket = reactive(newTicket())
  const { cabin } = ticket
  const journey = pick(cabin, ['DepartAirportCode', 'ArriveAirportCode', 'DepartDate', 'FlightCode', 'ReturnDate'])

  const standard = flightStandardMixin(kit, {
    passengers: () => ticket.planeSelPassengerList,
    legs: () => [],
  })
  const { areCorrected, checkStandard, ...passengers } = passengersMixin(kit, ticket, standard, () => [ticket.submitInfoData?.FlightInfo])

  const departments = computed(() => ticket.submitInfoData?.DepartmentInfoList ?? [])
  const isSelectDepartment = computed(() => departments.value.length > 1)
  const choosesCostCenter = computed(() => !!ticket.submitInfoData?.HasProject || isSelectDepartment.value)

  async function getSubmitOrderInfo(): Promise<void> {
    const params = { ...journey, PolicyId: cabin.PolicyId, ExternalId: kit.ProcessInstanceId }
    const info = await kit.verify('submitInfo', GetFlightOrderSubmit, params, {
      retry: load,
      onRefused: reply => onInfoRefused(kit, [cabin])(reply),
    })
    if (!info) return
    ticket.submitInfoData = info
    ticket.contactPhone ||= info.ContacterInfo?.Phone ?? ''
    takeTerms(kit, info, !!info.BackFlightInfo?.DepartTime)
    getRefundRules()
    await checkStandard()
  }

  async function getSegments() {
    const reply = await kit.check('segments', GetSegmentsInfos, { ...journey, IsInternational: true })
    if (reply === undefined) return
    if (!reply || !GetResultState(reply)) Toast(refusalText(reply))
    else if (reply.Result?.FlightList?.length) {
      ticket.segments = [reply.Result, reply.BackTripSegmentInfo].map(direction => segmentLegOf(direction, 'MM-DD'))
    }
  }

  const getRefundRules = () =>
    void loadRules(kit, ticket, { MRQueryKey: String(cabin.PolicyId), PlaneTypeList: cabin.PlaneTypeCode, IsInternational: true })

  kit.keepFields(ticket, ['contactPhone'])
  kit.keepFields(ticket, ['OtherReson'])

  const load = () => Promise.all([getSubmitOrderInfo(), getSegments()])
  onLoad(() => cabin.PolicyId ? load() : undefined)

  // What is being asked ends in this check anyway.
  onShow(() => kit.validataCount ? undefined : checkStandard())

  function selectDepartment({ DepartmentId, DepartmentName }: typeof departments.value[number]) {
    Object.assign(kit, { DepartmentName, bookDepartmentId: DepartmentId })
  }

  const priceDetail = computed((): FlightPriceDetail => {
    const { FlightInfo, InsuranceInfoList: insurances = [], ServicePriceModel } = ticket.submitInfoData ?? {}
    const count = ticket.planeSelPassengerList.length
    return {
      tickteprice: [{ name: '成人机票', price: sumYuan(FlightInfo?.SalsePrice, FlightInfo?.TaxPrice), count }],
      Insurance: insuranceLines({ insurances, legs: [{ lineType: 0 }], count, isBusiness: !!kit.isTravelBussiness }),
      ticketserver: serviceLines('预订服务费', ServicePriceModel, count),
    }
  })
  const totalPrice = computed(() => Math.max(0, sumOfCharges(priceDetail.value)))

  return reactive({
    ...toRefs(ticket),
    ...passengers,
    kit,
    departments,
    isSelectDepartment,
    choosesCostCenter,
    priceDetail,
    totalPrice,
    getRefundRules,
    selectDepartment,
    submitPlaneOrder: flightAbroadSubmissionMixin(kit, ticket, standard, () => ({
      choosesCostCenter: choosesCostCenter.value,
      totalPrice: totalPrice.value,
    })),
  })
}
