import { type Component, type ComponentOptions, defineAsyncComponent, reactive, type Ref, ref, watch } from 'vue'
import { justTapped, onTapLike } from './frame/lastTap'
import { usePage } from './page'
import { lookForNewVersion, offerReload, version } from './web/newVersion'

type PartLoader<Part> = () => Promise<{ default: Part }>

let loadStyles: (() => Promise<unknown>) | undefined

/** From now on late parts wait for these styles: a home is drawn with its own only. */
export const stylePartsWith = (load: () => Promise<unknown>) => void (loadStyles = load)

/** While a part does not come, its page says so. */
function tellIfMissing(isMissing: Ref<boolean>) {
  const page = usePage()
  // Bars and popups lie beside the scroller.
  const asker = justTapped(page.scroller?.parentElement)
  const wasMissing = isMissing.value
  watch(isMissing, (isMissing, _, onCleanup) => {
    if (!isMissing) return
    // What lies over the page hides its words, and who asks for the part again has passed them over.
    if (page.overlays || (asker && wasMissing)) void offerReload()
    page.missingParts = (page.missingParts ?? 0) + 1
    const ignoreTaps = asker && onTapLike(asker, offerReload)
    onCleanup(() => {
      page.missingParts!--
      ignoreTaps?.()
    })
  }, { immediate: true })
}

/** A late part that a home may show at once. It does not wait for the styles of all, so styles/homes.css must name it. */
export function homePart<Part extends Component>(loader: PartLoader<Part>) {
  const isMissing = ref(false)
  const part = defineAsyncComponent<Part>({
    async loader() {
      const loaded = await loader()
      isMissing.value = false
      return loaded
    },
    async onError(_, retry, __, tries) {
      isMissing.value = true
      await lookForNewVersion()
      if (!version.isOutdated && tries < 20) setTimeout(retry, 3000)
    },
  })
  const { setup } = part as ComponentOptions
  return Object.assign(part, {
    setup(...given: Parameters<NonNullable<typeof setup>>) {
      tellIfMissing(isMissing)
      return setup!(...given)
    },
  })
}

/** A component that is loaded when first rendered, with retries for a bad network. */
export const asyncPart = <Part extends Component>(loader: PartLoader<Part>) =>
  homePart(async () => (await Promise.all([loader(), loadStyles?.()]))[0])

/**
 * A late part that its page shows as soon as the service has answered. Made in a `<script>` of its own, outside of the setup, it
 * is fetched right after the page's script, and so ahead of the page.
 */
export function soonPart<Part extends Component>(loader: PartLoader<Part>) {
  // What fails here is tried again when it is drawn.
  setTimeout(() => loader().catch(() => {}))
  return asyncPart(loader)
}

/** Opens a popup that is such a part. It is drawn `v-if="isWanted"`, and so fetched by the first `open()`. */
export function latePopup<Popup>(popup: Readonly<Ref<Popup | null>>, open: (popup: Popup) => void) {
  const isWanted = ref(false)
  const openIfThere = () => void (popup.value && open(popup.value))
  watch(popup, openIfThere)
  return reactive({
    isWanted,
    open() {
      // He has put off the new version, without which this tap does nothing.
      if (isWanted.value && !popup.value && version.isOutdated) void offerReload()
      isWanted.value = true
      openIfThere()
    },
  })
}
