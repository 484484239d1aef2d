import { computed, reactive, toRefs } from 'vue'
import { getLoadBalancingApiUrl } from '@/common/addresses'
import { stamp } from '@/common/clock'
import { SecurityCode } from '@/common/endpoints/signIn/codes'
import { Toast } from '@/common/feedback'

/** The captcha that the user solves before getting an SMS code. */
export function pictureCodeMixin() {
  const state = reactive({
    imgCode: '',
    /** A time stamp in ms that identifies the picture to the service. */
    checkCode: stamp(),
  })
  const codeSrc = computed(() => `${getLoadBalancingApiUrl(SecurityCode.module, SecurityCode.address)}?v=${state.checkCode}`)

  function loadPicture() {
    Object.assign(state, { imgCode: '', checkCode: stamp() })
  }

  /** The captcha's fields for a request; shows the hint when nothing has been typed. */
  function pictureFields(hint: string) {
    if (!state.imgCode) return void Toast(hint)
    return { Validate: state.imgCode, ValidateCode: state.checkCode }
  }

  return { ...toRefs(state), codeSrc, loadPicture, pictureFields }
}
