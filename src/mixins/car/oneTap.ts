import { currentPage, usePage } from '@/kit/page'

/**
 * The way from a form's button to its order. While one tap waits for the answers that it needs, a further one does nothing: both would
 * order. `isInFront` turns false once the user has gone on to another page, which must not be covered or replaced.
 */
export function oneTap<Result>(act: (isInFront: () => boolean) => Promise<Result>) {
  const page = usePage()
  let isUnderWay = false
  return async () => {
    if (isUnderWay) return
    isUnderWay = true
    return act(() => currentPage() === page).finally(() => (isUnderWay = false))
  }
}
