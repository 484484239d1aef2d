import { Loading } from '@/common/feedback'
import { loadingMixin } from '@/mixins/common/pageRequests'

/** Loads that each fill their own part of a page. The overlay goes with the first reply, and the first failure is told. */
export function sideBySideMixin() {
  const { hideLoading } = loadingMixin()

  return async (...loads: Promise<unknown>[]) => {
    Loading()
    await Promise.race(loads).catch(() => {})
    hideLoading()
    await Promise.all(loads)
  }
}
