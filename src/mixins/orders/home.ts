import { navigateBack, navigateTo, pages, redirectTo } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { openHome } from '@/common/app'
import { productTypeConfig } from '@/common/products'

/** The home of the edition that books privately only. */
const lineIndex = '/pages/product2.0/lineIndex'
const showing = (productType: number) => ({ productType, 'from-private-recommend': 1 })

/** False where none lies below. */
function backToLineIndex() {
  const place = pages.findLastIndex(({ route }) => `/${route}` === lineIndex)
  if (place >= 0) navigateBack(pages.length - 1 - place)
  return place >= 0
}

export const openLineIndex = (productType: number) => (backToLineIndex() ? redirectTo : navigateTo)(lineIndex, showing(productType))

/** To the user's own home, from an order or a payment. */
export function goHome(productType = productTypeConfig.hotel) {
  if (!isEdition('pellix')) return openHome()
  if (!backToLineIndex()) navigateTo(lineIndex, showing(productType))
}
