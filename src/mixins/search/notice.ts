import { ref, shallowRef, watch } from 'vue'
import { pageTimers } from '@/kit/timers'
import { GetPublicMessages, type PublicMessage } from '@/common/endpoints/home/notices'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'

const keptProducts = ['hotel', 'flight', 'train', 'car'] as const

declare module '@/common/settings' {
  interface Settings {
    /** The last public message that was shown for each product. */
    LineIndexTipId?: Partial<Record<typeof keptProducts[number], number>>
  }
}

/** Seconds until a message can be closed. */
const readTime = 5

/** The newest public message of a product, shown once. `callback` hears that nothing is shown any longer. */
export function noticeMixin(productType: () => number, callback: () => void) {
  const timers = pageTimers()
  const message = shallowRef<PublicMessage>()
  const showDialog = ref(false)
  const currenttime = ref(0)
  const asked = new Set<number>()
  let countdown: ReturnType<typeof timers.every> | undefined

  async function initNotice(ProductType: number) {
    if (!GetSettings().isLogin || asked.has(ProductType)) return
    asked.add(ProductType)
    const reply = await askForMember(GetPublicMessages, { ProductType })
    if (!reply) return
    const [newest] = (GetResultState(reply) && reply.Data?.PublicMessages) || []
    const product = keptProducts.find(name => productTypeConfig[name] === ProductType)
    const seen = GetSettings().LineIndexTipId ?? {}
    if (!newest || newest.MsgId <= ((product && seen[product]) ?? 0)) return callback()
    if (product) changeSettings({ LineIndexTipId: { ...seen, [product]: newest.MsgId } })
    show(newest)
  }
  watch(productType, initNotice, { immediate: true })

  function show(newest: PublicMessage) {
    message.value = newest
    showDialog.value = true
    currenttime.value = readTime
    timers.stop(countdown)
    countdown = timers.every(1000, () => --currenttime.value || timers.stop(countdown))
  }

  function closeDialog() {
    if (currenttime.value) return
    showDialog.value = false
    callback()
  }

  return { message, showDialog, currenttime, closeDialog }
}
