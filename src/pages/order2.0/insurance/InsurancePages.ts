import { reactive, ref, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { emitEvent } from '@/kit/events'
import { navigateBack, onShow, usePage } from '@/kit/page'
import {
  ApplyForCompensation,
  ApplyForSupply,
  GetInsuranceDetail,
  GetProcessDetail,
  type HotelInsurance,
} from '@/common/endpoints/hotel/insurance'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { UploadImage } from '@/common/upload'
import { openingMixin } from '@/mixins/common/pageRequests'
import { currentInsurance, openClaimPage } from '@/mixins/hotelAfterSales/insurance'
import { afterSalesMixin } from '@/mixins/orders/afterSales'

const orderNoOfPage = () => usePage().query.orderNo ?? ''

export function HotelInsuranceDetailPage() {
  const OrderSerialNo = orderNoOfPage()
  const read = shallowRef<HotelInsurance>()
  const insurance = currentInsurance(OrderSerialNo, () => read.value)
  const failure = ref<string>()

  async function getInsuranceDetail() {
    failure.value = undefined
    try {
      read.value = (await $request({ apiName: GetInsuranceDetail, params: { OrderSerialNo } })).Data
    }
    catch (error) {
      failure.value = failureText(error)
      throw error
    }
  }
  onShow(getInsuranceDetail)

  return reactive({ insurance, failure, getInsuranceDetail, goApplication: () => openClaimPage(OrderSerialNo, insurance.value!) })
}

/** The pictures that prove a claim, in two sections: the order, and its fees. */
function claimMaterial(apiName: typeof ApplyForCompensation, maxImageLimit: number) {
  const OrderSerialNo = orderNoOfPage()
  const sections: string[][] = reactive(draft('pictures', () => sections)() ?? [[], []])
  const { submit, tellNoReply } = afterSalesMixin()

  async function handleUpload(section: number) {
    const addresses = await UploadImage('album', 'compressed', 1)
    sections[section] = [...sections[section]!, ...addresses].slice(-maxImageLimit)
  }

  const handleDelete = (section: number, index: number) => void sections[section]!.splice(index, 1)

  async function handleSubmit() {
    if (sections.some(pictures => !pictures.length)) return Toast('请上传材料')
    const params = { OrderSerialNo, Stuffs: sections.flat() }
    const isAccepted = await submit(() => $request({ apiName, params }).then(() => emitEvent('insuranceClaimed', OrderSerialNo)))
      .catch(tellNoReply('没有收到结果，申请可能已提交，请查看保险详情'))
    if (isAccepted) navigateBack()
  }

  return { sections, maxImageLimit, handleUpload, handleDelete, handleSubmit }
}
export type ClaimMaterial = ReturnType<typeof claimMaterial>

export const InsuranceClaimApplyPage = () => claimMaterial(ApplyForCompensation, 1)

export function InsuranceClaimSupplyPage() {
  const { reply } = usePage().query
  return { ...claimMaterial(ApplyForSupply, 3), reply: reply && reply !== 'null' ? reply : '暂无回复' }
}

export function InsuranceClaimProcessPage() {
  const OrderSerialNo = orderNoOfPage()
  return reactive(openingMixin(async () => (await $request({ apiName: GetProcessDetail, params: { OrderSerialNo } })).Data))
}
