import { reactive, toRefs } from 'vue'
import { getCurrentCity, isPositionDenied, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { $permissionManager } from '@/common/utils/permission'

/** Finds the city that the phone is in; `status` reports the progress. */
export function cityPosition(productType: number) {
  const state = reactive({
    status: '',
    /** Only while the product can be booked there. */
    city: undefined as LocatedCity | undefined,
    isDenied: false,
  })

  async function locate() {
    state.status = '正在获取定位...'
    state.isDenied = !await $permissionManager.requestApplicationPermission('location').catch(() => false)
    if (!state.isDenied) await findCity()
    if (state.isDenied) state.status = '未开启定位权限'
  }

  async function findCity() {
    try {
      const city = await getCurrentCity(productType)
      const lack = lackOf(city)
      state.status = city.Name ? city.Name + lack : '无法获取定位，请您搜索预订城市'
      if (city.Name && !lack) state.city = city
    }
    catch (error) {
      state.isDenied = isPositionDenied(error)
      state.status = '无法获取定位，请您搜索预订城市'
    }
  }

  function lackOf({ IsHasAirport, IsHasTrainStation }: LocatedCity): string {
    if (productType === productTypeConfig.flight && !IsHasAirport) return '，无机场，请选择其他城市'
    if (productType === productTypeConfig.train && !IsHasTrainStation) return '，无火车站，请选择其他城市'
    return ''
  }

  return reactive({ ...toRefs(state), locate })
}
