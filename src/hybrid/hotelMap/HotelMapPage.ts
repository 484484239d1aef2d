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
    // Also for an ended session. A position counts whatever the code says.
    const isSuccess = GetResultState(reply)
    const { Geo, GCJ02Geo, HotelName = '', Address = '', Msg } = reply ?? {}
    // For a hotel that is not on the map, the service may write 0 or -1.
    const isPlaced = !!Geo && ![0, -1].includes(Number(Geo.Lat))
    if (isPlaced) state.hotel = { HotelName, Address, Geo, GCJ02Geo: filled(GCJ02Geo) ?? { ...fromBaidu(Geo), Name: HotelName } }
    else state.failure = isSuccess ? '暂无该酒店的位置' : Msg || '酒店位置没有加载出来'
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
