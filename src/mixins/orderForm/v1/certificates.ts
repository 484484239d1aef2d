import { computed, reactive } from 'vue'
import { agrees } from '@/common/feedback'
import { changeSettings, shownSettings } from '@/common/settings'
import { passes } from '../passes'

/** Pictures that prove the business trip, where the enterprise asks for them. They are kept in the settings record. */
export function certificatesMixin() {
  const IsUploadTravelBusinessCertify = computed(() => !!shownSettings.value.IsUploadTravelBusinessCertify)
  /** `TravelBusinessCertifyList` */
  const certificates = computed(() => IsUploadTravelBusinessCertify.value
    ? (shownSettings.value.TravelImgList as { imgSrc: string }[] | undefined ?? []).map(({ imgSrc }) => imgSrc)
    : [])

  function uploadCallBack(pictures: string[]) {
    changeSettings({ TravelImgList: pictures.map((imgSrc, id) => ({ imgSrc, id })) })
  }

  async function deleteImg(id: number) {
    const confirm = await agrees('您是否确认删除该张凭证截图?。')
    if (confirm) uploadCallBack(certificates.value.filter((_, place) => place !== id))
  }

  const checkCertificates = () => passes(!IsUploadTravelBusinessCertify.value || certificates.value.length, '请上传出差凭证', '出差凭证上传')

  return reactive({ IsUploadTravelBusinessCertify, certificates, uploadCallBack, deleteImg, checkCertificates })
}
