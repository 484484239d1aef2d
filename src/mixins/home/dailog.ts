import { computed } from 'vue'
import { useHomeStore } from '@/common/store/home'
import { checkFeePower } from './entries'

/** Tells the member that a service is not open to him. */
export function openDailog(tip = '') {
  if (checkFeePower()) useHomeStore().setHome({ dailogTip: tip })
}

/** The state of the "service not open" dialog. */
export function homeDailog() {
  const home = useHomeStore()
  return {
    showdailog: computed(() => home.dailogTip !== undefined),
    bannerTip: computed(() => home.dailogTip ?? ''),
    closeDailog: () => home.setHome({ dailogTip: undefined }),
  }
}
