import { type Component, defineAsyncComponent, reactive, type Ref, ref, watch } from 'vue'

type PartLoader<Part> = () => Promise<{ default: Part }>

let loadStyles: (() => Promise<unknown>) | undefined

/** From now on late parts wait for these styles: a home is drawn with its own only. */
export const stylePartsWith = (load: () => Promise<unknown>) => void (loadStyles = load)

/** A late part that a home may show at once. It does not wait for the styles of all, so styles/homes.css must name it. */
export const homePart = <Part extends Component>(loader: PartLoader<Part>) => defineAsyncComponent<Part>({
  loader,
  onError: (_, retry, fail, tries) => void (tries < 20 ? setTimeout(retry, 3000) : fail()),
})

/** A component that is loaded when first rendered, with retries for a bad network. */
export const asyncPart = <Part extends Component>(loader: PartLoader<Part>) =>
  homePart(async () => (await Promise.all([loader(), loadStyles?.()]))[0])

/** Opens a popup that is such a part. It is drawn `v-if="isWanted"`, and so fetched by the first `open()`. */
export function latePopup<Popup>(popup: Readonly<Ref<Popup | null>>, open: (popup: Popup) => void) {
  const isWanted = ref(false)
  const openIfThere = () => void (popup.value && open(popup.value))
  watch(popup, openIfThere)
  return reactive({
    isWanted,
    open() {
      isWanted.value = true
      openIfThere()
    },
  })
}
