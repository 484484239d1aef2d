import { reactive, toRefs } from 'vue'
import { phone } from '@/kit/phone'
import { filled } from '@/common/endpoint'
import { GetHotelGeo, type HotelGeo } from '@/common/endpoints/hotel/geo'
import { fromBaidu } from '@/common/travel/baidu'
import { GetResultState, isApp, Post } from '../app'
import { askHost } from '../bridge'
import { getQueryString } from '../query'
import { loading, toastIt } from '../widgets'
import { type NavigationApp, navigationApps } from './navigationApps'

export function HotelMapPage() {
  const state = reactive({
    hotel: undefined as Required<HotelGeo> | undefined,
    failure: '',
    /** The chooser shows while there are any. */
    choices: [] as NavigationApp[],
  })

  async function load() {
    loading.open()
    const reply = await Post(GetHotelGeo, { HotelId: getQueryString('HotelId') ?? '' })
    loading.close()
    // Only for an ended session: a position counts whatever the code says.
    GetResultState(reply)
    const { Geo, GCJ02Geo, HotelName = '', Address = '', Msg } = reply ?? {}
    if (Geo) state.hotel = { HotelName, Address, Geo, GCJ02Geo: filled(GCJ02Geo) ?? { ...fromBaidu(Geo), Name: HotelName } }
    else state.failure = Msg || '酒店位置没有加载出来'
  }

  async function navigation() {
    const apps = navigationApps(state.hotel!, navigator.userAgent, isApp())
    const isThere = await Promise.all(apps.map(({ probe }) => !probe || askHost('canOpen', probe).catch(() => false)))
    state.choices = apps.filter((_, index) => isThere[index])
    if (!state.choices.length) toastIt('现在仅支持百度地图与高德地图')
  }

  function cancelNavigation() {
    state.choices = []
  }

  function choose({ name, address }: NavigationApp) {
    cancelNavigation()
    const opening = isApp() ? askHost('openAddress', address) : phone.openAddress(address)
    opening.catch(() => toastIt(`无法打开${name}`))
  }

  return reactive({ ...toRefs(state), load, navigation, cancelNavigation, choose })
}
