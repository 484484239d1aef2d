import { computed, reactive, ref } from 'vue'
import { onLoad } from '@/kit/page'
import { openCustomerService } from '@/common/customerService'
import { getServiceGroupId } from '@/common/serviceGroup'
import { deployment } from '@/common/deployment'
import { addEventTrackingApi } from '@/common/endpoints/app/config'
import { ask } from '@/common/request'
import { enterpriseServices, type Offer } from '@/components/offers/offers'
import { submitMixin } from '@/mixins/common/pageRequests'

/** The name under which each offer's pictures are stored. */
const codes: Record<string, string> = {
  zby: 'grzby',
  jty: 'grjty',
  qz: 'grqz',
  cjy: 'grcjy',
  tj: 'qytj',
  nh: 'qynh',
  dzly: 'qydzy',
  hyhz: 'qyhy',
}

/** Undefined when the link is truncated or names an unknown offer. */
function readOffer(item = ''): Offer | undefined {
  try {
    const offer: Offer = JSON.parse(item)
    return Object.keys(codes).includes(offer.abbr) ? offer : undefined
  }
  catch {
    return undefined
  }
}

/** Tells about an offer, and leads to the people who make it. */
export function IntroductionPage() {
  const { submit } = submitMixin()
  const activeItem = ref<Offer>()

  onLoad(({ item }) => {
    void getServiceGroupId()
    activeItem.value = readOffer(item)
  })

  async function customise({ productType }: Offer) {
    let groupid = ''
    if (!await submit(async () => (groupid = await getServiceGroupId()))) return
    const isForEnterprises = enterpriseServices.offers.some(offer => offer.productType === productType)
    void ask(addEventTrackingApi, { operationDesc: `${isForEnterprises ? '企业服务' : '个人旅游'}更多咨询`, operationType: 1, productType })
    await openCustomerService({ groupid })
  }

  return reactive({
    activeItem,
    /** The addresses of the offer's pictures; none for an unknown offer. */
    activeDatas: computed(() => {
      const code = codes[activeItem.value?.abbr ?? '']
      const picture = (kind: string) => `${deployment.imageUrl}app/home/market/${kind}_${code}.png`
      return code && { pictures: ['bg', 'intro', 'case', 'adv'].map(picture), logo: picture('info') }
    }),
    customise,
  })
}
