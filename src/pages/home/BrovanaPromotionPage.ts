import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateTo, onLoad, redirectTo, usePage } from '@/kit/page'
import { openHome } from '@/common/app'
import { promotionRefId } from '@/common/channels'
import { AddDingEnterpriseRefereeInfo, UpdateEnterpriseContactInfo } from '@/common/endpoints/enterprise/config'
import { Confirm } from '@/common/feedback'
import { $request } from '@/common/request'
import { useTrip } from '@/common/trip'
import { checkPhone } from '@/common/utils/text'
import { initBaseData, singleSignOn } from '@/mixins/common/initialize'
import { submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { keepFields } from '@/mixins/signIn/keptForm'

/** An administrator leaves his number. Any other visitor first recommends somebody, and then leaves his own for a coupon. */
export function BrovanaPromotionPage() {
  const isManage = usePage().query.permissionType === 'admin'
  const sending = submitMixin()
  const trip = useTrip()
  const state = reactive({ isRecommend: false, name: '', phone: '' })
  keepFields(state, 'isRecommend', 'name', 'phone')
  trip.channel = promotionRefId

  onLoad(async () => {
    if (!isManage) trip.bookingMethod = 0
    initBaseData()
    await covering(singleSignOn)
  })

  async function submit() {
    const { name, phone, isRecommend } = state
    if (!passes(name, '请输入姓名') || !passes(phone, '请输入手机号') || !passes(checkPhone(phone), '请输入正确的手机号')) return
    const apiName = isRecommend ? AddDingEnterpriseRefereeInfo : UpdateEnterpriseContactInfo
    if (!await sending.submit(() => $request({ apiName, params: { ContactName: name, ContactMoblie: phone } }))) return
    if (!isManage && !isRecommend) return void Object.assign(state, { isRecommend: true, name: '', phone: '' })

    if (isManage) trip.channel = undefined
    await Confirm('提醒', '提交成功！我们将在1个工作日内联系您配置使用', '确定')
    if (isManage) openHome(navigateTo)
    else redirectTo('/pages/hotel/index/index', { RefId: promotionRefId })
  }

  const picture = computed(() => isManage ? 'manager' : state.isRecommend ? 'customer' : 'recommend')

  return reactive({ ...toRefs(state), isManage, picture, submit })
}
