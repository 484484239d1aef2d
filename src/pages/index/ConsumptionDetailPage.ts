import { computed, reactive, ref } from 'vue'
import { usePage } from '@/kit/page'
import { getTripPayInfoApi, savePayInfoApi } from '@/common/endpoints/payment/alipay'
import { agrees, Toast } from '@/common/feedback'
import { learnUnlessRefused } from '@/common/members/answers'
import { $request } from '@/common/request'
import { UploadImage } from '@/common/upload'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { initTripay } from '@/mixins/home/tripay'
import { controlFields } from './controlFields'

/** A payment by business card. Where the enterprise asks for vouchers, they are saved here, once. */
export function ConsumptionDetailPage() {
  const { id = '' } = usePage().query
  const { submit } = submitMixin()
  const voucherImgList = ref<string[]>([])
  const isPerfected = ref(true)
  const entries = useEntries()
  entries.keepAs('vouchers', () => voucherImgList.value, kept => isPerfected.value || (voucherImgList.value = kept))

  const opening = openingMixin(async () => {
    const asked = $request({ apiName: getTripPayInfoApi, params: { id } })
    const [{ data }, settings] = await Promise.all([asked, learnUnlessRefused(initTripay)])
    voucherImgList.value = [...data.payCertificateImageUrlList ?? []]
    isPerfected.value = voucherImgList.value.length > 0
    await entries.resume()
    return { ...data, fields: controlFields(settings) }
  })

  async function addVoucher() {
    voucherImgList.value.unshift(...await UploadImage('camera'))
  }

  async function save() {
    if (!voucherImgList.value.length) return Toast('请上传消费凭证')
    if (!await agrees('是否确认保存，保存后消费明细不可修改', '确认')) return
    const { payCertificateIsRequire } = opening.content.value!
    const params = { id, payCertificateImageUrlList: voucherImgList.value, payCertificateIsRequire }
    if (!await submit(() => $request({ apiName: savePayInfoApi, params }))) return
    isPerfected.value = true
    await opening.load()
  }

  return reactive({
    ...opening,
    voucherImgList,
    needsVouchers: computed(() => !!opening.content.value?.payCertificateIsRequire && !isPerfected.value),
    addVoucher,
    save,
  })
}
