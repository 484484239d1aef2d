import { computed, ref, shallowRef } from 'vue'
import { onLoad, usePage } from '@/kit/page'

/** A record that the order's card has loaded already. Only when that is empty does the page ask for it. */
export function handedOverMixin<Detail extends object>(handed: Detail | undefined, fetch: (no: string) => Promise<Detail> | undefined) {
  const serialNo = usePage().query.orderNo ?? ''
  const detail = shallowRef<Partial<Detail>>(handed ?? {})
  const state = ref<'loading' | 'failed' | 'shown'>('shown')
  const isEmpty = computed(() => !Object.keys(detail.value).length)

  async function load() {
    if (!serialNo) return
    if (isEmpty.value) state.value = 'loading'
    try {
      detail.value = await fetch(serialNo) ?? {}
      state.value = 'shown'
    }
    catch (error) {
      if (isEmpty.value) state.value = 'failed'
      throw error
    }
  }
  onLoad(() => isEmpty.value && load())

  return { serialNo, detail, state, load }
}
