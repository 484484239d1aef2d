import { computed, ref, shallowRef } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { failureText } from '@/common/refusals'

/** A record that the order's card has loaded already. Only when that is empty does the page ask for it. */
export function handedOverMixin<Detail extends object>(handed: Detail | undefined, fetch: (no: string) => Promise<Detail> | undefined) {
  const serialNo = usePage().query.orderNo ?? ''
  const detail = shallowRef<Partial<Detail>>(handed ?? {})
  const isLoading = ref(false)
  const failure = ref<string>()
  const isEmpty = computed(() => !Object.keys(detail.value).length)

  async function load() {
    if (!serialNo) return
    isLoading.value = isEmpty.value
    failure.value = undefined
    try {
      detail.value = await fetch(serialNo) ?? {}
    }
    catch (error) {
      if (isEmpty.value) failure.value = failureText(error)
      throw error
    }
    finally {
      isLoading.value = false
    }
  }
  onLoad(() => isEmpty.value && load())

  return { serialNo, detail, isLoading, failure, load }
}
