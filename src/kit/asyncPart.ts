import { type Component, defineAsyncComponent } from 'vue'

/** A component that is loaded when first rendered, with retries for a bad network. */
export const asyncPart = <Part extends Component>(loader: () => Promise<{ default: Part }>) => defineAsyncComponent<Part>({
  loader,
  onError: (_, retry, fail, tries) => void (tries < 20 ? setTimeout(retry, 3000) : fail()),
})
