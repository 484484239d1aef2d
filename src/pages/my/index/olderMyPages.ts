import { computed, reactive } from 'vue'
import { onShow } from '@/kit/page'
import { productIcons } from '@/common/productIcons'
import { productTypeConfig } from '@/common/products'
import { shownSettings } from '@/common/settings'
import { menuOf, moduleKeys } from '@/mixins/my/entries'
import { myPageMixin } from '@/mixins/my/myPage'
import { pointsRideMixin } from '@/mixins/points/pointsRide'

/** The My page that is built around the points. */
export function MyPage() {
  const points = pointsRideMixin()
  const my = myPageMixin({ loadFigures: points.getIntegralSummary, resetFigures: points.resetIntegralSummary })

  // The service's word can take the balance away here, but not add it.
  const seesBalance = () => shownSettings.value.IsManage === 1 && my.isManage.value

  return reactive({
    ...my,
    points,
    commonIcon: computed(() => menuOf([seesBalance() && 'zhye', 'yhq', 'clbz', 'ysed', 'clsqd', ...moduleKeys()])),
    toolIcon: menuOf(['cl', 'fp', 'sc', 'xx']),
  })
}

const { hotel, flight, train, car, takeout } = productTypeConfig
const travelIcon = ([[hotel, '酒店'], [flight, '机票'], [train, '火车票'], [car, '用车'], [takeout, '外卖']] as const)
  .map(([type, text]) => ({ type, text, icon: productIcons[type]! }))

/** The tab "我的" of an enterprise without points. */
export function MyIndexPage() {
  const my = myPageMixin()
  onShow(() => my.budget.getBudgetData())

  return reactive({ ...my, travelIcon, commonIcon: menuOf(['cylk', 'fp', 'sc', 'xx', 'yhq']) })
}
