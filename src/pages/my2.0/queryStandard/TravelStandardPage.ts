import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { covering } from '@/kit/cover'
import { onLoad, usePage } from '@/kit/page'
import { GetMyTravelStandard, type MyTravelStandard } from '@/common/endpoints/member/travelStandard'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { standardCards } from './standardCards'

const { hotel, flight, flight_wf, train, car, takeout } = productTypeConfig

/** The first of a product's configurations that lists authorisations decides whether it is fetched again. */
const tabs: { type: number, label: string, configs: (keyof MyTravelStandard)[] }[] = [
  { type: hotel, label: '酒店', configs: ['MyInternationalHotelConfig', 'MyHotelConfig'] },
  { type: flight, label: '机票', configs: ['MyInternationalFlightConfig', 'MyFlightConfig'] },
  { type: train, label: '火车票', configs: ['MyTrainConfig'] },
  { type: car, label: '用车', configs: ['MyCarConfig'] },
  { type: takeout, label: '外卖', configs: ['MyWaimaiConfig'] },
]

/** The member's travel standard, one product at a time. */
export function TravelStandardPage() {
  const { type, isList } = usePage().query
  const state = reactive({
    ...toRefs(asLeft({ productType: Number(type) === flight_wf ? flight : Number(type || hotel) })),
    standardData: {} as MyTravelStandard,
    /** Why there is no standard of the shown product. */
    failure: undefined as string | undefined,
  })

  async function showProduct(ProductType = state.productType) {
    Object.assign(state, { productType: ProductType, failure: undefined })
    const configs = tabs.find(tab => tab.type === ProductType)?.configs ?? []
    const held = configs.map(name => state.standardData[name]?.PermissionTypes).find(Boolean)
    if (ProductType !== takeout && held?.length) return
    const reply = await covering(() => ask(GetMyTravelStandard, { SearchType: 1, ProductType }))
    if (GetResultState(reply)) return void Object.assign(state.standardData, pick(reply!.Data?.MyTravelStandardInfo ?? {}, configs))
    if (state.productType !== ProductType) return
    const message = failureText(reply ?? null)
    if (configs.some(name => state.standardData[name])) Toast(message)
    else state.failure = message
  }
  onLoad(() => showProduct())

  return reactive({
    ...toRefs(state),
    tabs,
    hasTabs: isList === '0',
    cards: computed(() => standardCards(state.standardData, state.productType)),
    showProduct,
  })
}
