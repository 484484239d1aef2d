import { computed, reactive, ref } from 'vue'
import { onLoad } from '@/kit/page'
import { getServiceGroupId, openCustomerService } from '@/common/customerService'
import { deployment } from '@/common/deployment'
import { addEventTrackingApi } from '@/common/endpoints/member'
import { Post } from '@/common/request'
import { enterpriseServices, type Offer } from '@/components/offers/offers'
import { submitMixin } from '@/mixins/pageRequests'

/** Under which name the pictures of each offer lie. */
const codes: Record<string, string> = { zby: 'grzby', jty: 'grjty', qz: 'grqz', cjy: 'grcjy', tj: 'qytj', nh: 'qynh', dzly: 'qydzy', hyhz: 'qyhy' }

/** Tells about an offer, and leads to the people who make it. */
export function IntroductionPage() {
  const { submit } = submitMixin()
  const activeItem = ref<Offer>()

  onLoad(({ item }) => {
    void getServiceGroupId()
    if (item) activeItem.value = JSON.parse(item)
  })

  async function customise({ productType }: Offer) {
    let groupid = ''
    if (!await submit(async () => (groupid = await getServiceGroupId()))) return
    const isForEnterprises = enterpriseServices.offers.some(offer => offer.productType === productType)
    Post(addEventTrackingApi, { operationDesc: `${isForEnterprises ? '企业服务' : '个人旅游'}更多咨询`, operationType: 1, productType })
    await openCustomerService({ groupid })
  }

  return reactive({
    activeItem,
    /** Addresses of its pictures; nothing for an offer that nobody knows. */
    activeDatas: computed(() => {
      const code = codes[activeItem.value?.abbr ?? '']
      const picture = (kind: string) => `${deployment.imageUrl}app/home/market/${kind}_${code}.png`
      return code && { pictures: ['bg', 'intro', 'case', 'adv'].map(picture), logo: picture('info') }
    }),
    customise,
  })
}
