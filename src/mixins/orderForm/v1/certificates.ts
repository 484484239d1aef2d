import { computed, reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { agrees } from '@/common/feedback'
import { shownSettings } from '@/common/settings'
import { passes } from '../passes'

/** Pictures that prove the business trip, where the enterprise asks for them. */
export function certificatesMixin() {
  const uploaded = ref<string[]>([])
  uploaded.value = draft('certificates', () => uploaded.value)() ?? []
  const IsUploadTravelBusinessCertify = computed(() => !!shownSettings.value.IsUploadTravelBusinessCertify)
  /** `TravelBusinessCertifyList` */
  const certificates = computed(() => IsUploadTravelBusinessCertify.value ? uploaded.value : [])

  const uploadCallBack = (pictures: string[]) => void (uploaded.value = pictures)

  async function deleteImg(id: number) {
    const confirm = await agrees('您是否确认删除该张凭证截图?。')
    if (confirm) uploadCallBack(certificates.value.filter((_, place) => place !== id))
  }

  const checkCertificates = () => passes(!IsUploadTravelBusinessCertify.value || certificates.value.length, '请上传出差凭证', '出差凭证上传')

  return reactive({ IsUploadTravelBusinessCertify, certificates, uploadCallBack, deleteImg, checkCertificates })
}
