import { reactive, toRefs } from 'vue'
import { GetNationalityDataList, type Nationality } from '@/common/endpoints/travellers/identity'
import { Loading } from '@/common/feedback'
import { $request } from '@/common/request'
import { loadingMixin, openingMixin } from '@/mixins/common/pageRequests'
import { chooseMixin } from '@/mixins/pickers/picker'
import { chosenNationality } from '@/mixins/travellers/handOver'

const askFor = (key: string) => $request({ apiName: GetNationalityDataList, params: { key }, config: { notNeedAbort: true } })

export function NationalityPage() {
  const state = reactive({ isSearch: false, searchValue: '', searchNationality: [] as Nationality[], isShowNoresult: false })
  const { hideLoading } = loadingMixin()

  async function search(text: string) {
    state.searchValue = text
    if (!text) {
      Object.assign(state, { searchNationality: [], isShowNoresult: false })
      return void hideLoading()
    }
    Loading('加载中...')
    try {
      const { NationalityList } = await askFor(text)
      if (text !== state.searchValue) return
      hideLoading()
      state.searchNationality = (NationalityList ?? []).flatMap(({ List }) => List)
      state.isShowNoresult = !state.searchNationality.length
    }
    catch (error) {
      if (text === state.searchValue) throw error
    }
  }

  function cancelSearch() {
    state.isSearch = false
    return search('')
  }

  return reactive({
    ...toRefs(state),
    ...openingMixin(() => askFor('')),
    ...chooseMixin<Nationality>(chosenNationality.give),
    search,
    cancelSearch,
  })
}
