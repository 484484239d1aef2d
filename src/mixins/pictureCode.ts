import { computed, reactive, toRefs } from 'vue'
import { getLoadBalancingApiUrl } from '@/common/addresses'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import { Toast } from '@/common/feedback'

/** The picture whose text a user copies before he gets an SMS code. */
export function pictureCodeMixin() {
  const state = reactive({
    imgCode: '',
    /** ms; names the picture to the service. */
    checkCode: Date.now(),
  })
  const { module, address } = b2bEndpoints.SecurityCode
  const codeSrc = computed(() => `${getLoadBalancingApiUrl(module, address)}?v=${state.checkCode}`)

  function loadPicture() {
    Object.assign(state, { imgCode: '', checkCode: Date.now() })
  }

  /** What the service compares. Without a text the user reads the hint. */
  function pictureFields(hint: string) {
    if (!state.imgCode) return void Toast(hint)
    return { Validate: state.imgCode, ValidateCode: state.checkCode }
  }

  return { ...toRefs(state), codeSrc, loadPicture, pictureFields }
}
