import { reactive, toRefs } from 'vue'
import { onUnload } from '@/kit/page'
import { failureText } from '@/common/refusals'
import { replaceRegularSymbol } from '@/common/utils/text'

/**
 * What a page finds while somebody types into its `NvSearch`. Only the answer to the newest text counts; a text that
 * failed can be searched again, and the page says why. `find` gives nothing when nothing was found.
 */
export function typedSearch<Found extends object>(find: (text: string) => Promise<Found[] | undefined>) {
  const blank = () => ({
    SearchData: [] as Found[],
    searchResult: false,
    searchNoResult: false,
    searchFailure: undefined as string | undefined,
  })
  const state = reactive({ SearchValue: '', ...blank() }) as { SearchValue: string } & ReturnType<typeof blank>

  /** The text whose answer shows or is awaited. */
  let asked: string | undefined
  onUnload(() => (asked = undefined))

  async function KeyInput() {
    state.SearchValue = replaceRegularSymbol(state.SearchValue)
    // A keyboard adds a blank to the word that was picked above it.
    const text = state.SearchValue.trim()
    if (text === asked) return
    asked = text
    if (!text) return void Object.assign(state, blank())
    try {
      const SearchData = await find(text)
      if (text === asked) Object.assign(state, blank(), SearchData ? { SearchData, searchResult: true } : { searchNoResult: true })
    }
    catch (error) {
      if (text !== asked) return
      asked = undefined
      Object.assign(state, blank(), { searchFailure: failureText(error) })
    }
  }

  return { ...toRefs(state), KeyInput }
}
