import { currentPage, pageKey } from './page'
import { createApp } from './web/translation'

/** Shows pictures full screen over the page, beginning with the one at `index`. */
export async function previewImage(images: string[], index = 0) {
  const page = currentPage()!
  const { default: ImagePreview } = await import('./frame/ImagePreview.vue')
  const preview = createApp(ImagePreview, { images, index, onClose: () => preview.unmount() })
  preview.provide(pageKey, page).mount(document.createElement('div'))
}
