import { reactive, ref } from 'vue'
import { GetNationalityDataList, type Nationality } from '@/common/endpoints/travellers/identity'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { chooseMixin } from '@/mixins/pickers/picker'
import { typedSearch } from '@/mixins/search/typedSearch'
import { chosenNationality } from '@/mixins/travellers/handOver'

const askFor = (key: string) => $request({ apiName: GetNationalityDataList, params: { key }, config: { notNeedAbort: true } })

export function NationalityPage() {
  const isSearch = ref(false)
  const search = typedSearch(async (text) => {
    const found = ((await askFor(text)).NationalityList ?? []).flatMap(({ List = [] }) => List)
    return found.length ? found : undefined
  })

  function cancelSearch() {
    isSearch.value = false
    search.SearchValue.value = ''
    return search.KeyInput()
  }

  return reactive({
    ...search,
    ...openingMixin(() => askFor('')),
    ...chooseMixin<Nationality>(chosenNationality.give),
    isSearch,
    cancelSearch,
  })
}
