import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onLoad, usePage } from '@/kit/page'
import { saveFeedbackApi } from '@/common/endpoints/feedback/feedback'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { checkPhone } from '@/common/utils/text'
import { creationMixin } from '@/mixins/common/creation'
import { orderSummaries, type ProductInfo } from './orderSummary'
import { isJustFiled } from './success'

export const maxImgCount = 6

export function FeedbackEditPage() {
  const { query } = usePage()
  const { orderNo = '', id } = query
  const productType = Number(query.productType)
  const state = reactive({
    productInfo: undefined as ProductInfo | undefined,
    orderChecked: false,
    tabValue: '',
    textareaValue: '',
    mediaList: [] as { url: string, type: 'image' | 'video' }[],
    showAttachment: false,
    phone: GetSettings().phone ?? '',
    confirmLoading: false,
  })
  const entries = () => pick(state, ['orderChecked', 'tabValue', 'textareaValue', 'mediaList', 'showAttachment', 'phone'])
  Object.assign(state, draft('ticket', entries)())

  onLoad(async () => {
    if (orderNo) state.productInfo = await orderSummaries[productType]?.({ OrderSerialNo: orderNo })
  })

  function chooseType(type: string) {
    state.tabValue = state.tabValue === type ? '' : type
  }

  function attach(url: string, type: 'image' | 'video') {
    if (state.mediaList.length < maxImgCount) state.mediaList.push({ url, type })
  }

  const sending = creationMixin({ kind: 'feedback', thing: '反馈', list: '/pages/my2.0/feedback/index' })
  async function submit() {
    if (state.confirmLoading) return
    if (!state.textareaValue) return Toast('请描述您的问题和建议')
    if (!state.phone) return Toast('请输入您的手机号')
    if (!checkPhone(state.phone)) return Toast('请输入正确的手机号')
    const params = {
      annexes: state.mediaList.map(({ url }) => url),
      categoryFiveDesc: state.tabValue,
      contactPhone: state.phone,
      content: state.textareaValue,
      id,
      orderSerialNo: state.orderChecked ? orderNo : '',
    }
    state.confirmLoading = true
    let filed: number | string = ''
    const isHere = await sending.submit(async () => {
      filed = (await $request({ apiName: saveFeedbackApi, params })).data
      // Who comes back to the form must not file the same again.
      Object.assign(state, { textareaValue: '', mediaList: [] })
    }).finally(() => (state.confirmLoading = false))
    if (!isHere) return
    isJustFiled.put(true)
    navigateTo('/pages/my2.0/feedback/detail', { id: filed })
  }

  return reactive({ ...toRefs(state), productType, chooseType, attach, submit })
}
