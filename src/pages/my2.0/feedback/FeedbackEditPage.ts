import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateTo, onLoad, usePage } from '@/kit/page'
import { saveFeedbackApi } from '@/common/endpoints/feedback/feedback'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { checkPhone } from '@/common/utils/text'
import { orderSummaries, type ProductInfo } from './orderSummary'
import { isJustFiled } from './success'

export const maxImgCount = 6

export function FeedbackEditPage() {
  const page = usePage()
  const { orderNo = '', id } = page.query
  const productType = Number(page.query.productType)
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
    const { data } = await $request({ apiName: saveFeedbackApi, params }).finally(() => (state.confirmLoading = false))
    // Who comes back to the form must not file the same again.
    Object.assign(state, { textareaValue: '', mediaList: [] })
    if (currentPage() !== page) return Toast('提交成功')
    isJustFiled.put(true)
    navigateTo('/pages/my2.0/feedback/detail', { id: data })
  }

  return reactive({ ...toRefs(state), productType, chooseType, attach, submit })
}
