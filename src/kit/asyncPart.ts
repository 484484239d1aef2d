import { type Component, defineAsyncComponent, reactive, type Ref, ref, watch } from 'vue'

/** A component that is loaded when first rendered, with retries for a bad network. */
export const asyncPart = <Part extends Component>(loader: () => Promise<{ default: Part }>) => defineAsyncComponent<Part>({
  loader,
  onError: (_, retry, fail, tries) => void (tries < 20 ? setTimeout(retry, 3000) : fail()),
})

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
