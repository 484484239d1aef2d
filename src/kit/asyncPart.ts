import { type Component, defineAsyncComponent } from 'vue'

/** A part of a page that is fetched when it is first drawn, on a bad line in several tries. */
export const asyncPart = <Part extends Component>(loader: () => Promise<{ default: Part }>) => defineAsyncComponent<Part>({
  loader,
  onError: (_, retry, fail, tries) => void (tries < 20 ? setTimeout(retry, 3000) : fail()),
})
