import { deployment } from '@/common/deployment'
import type { HotelGeo } from '@/common/endpoints/hotel/geo'

export interface NavigationApp {
  name: string
  /** How the phone is asked whether it has the app; absent where it always has. */
  probe?: string
  address: string
}

/** Commas, colons and the like stay as they are: the apps split values at them. */
const encode = (value: string | number) => encodeURIComponent(value).replace(/%2C|%3A/g, decodeURIComponent)
const link = (path: string, query: Record<string, string | number>) =>
  `${path}?${Object.entries(query).map(([key, value]) => `${key}=${encode(value)}`).join('&')}`

/** The ways to the hotel that a device may have. Outside the app, web pages stand in for AMap and Baidu. */
export function navigationApps(hotel: Required<HotelGeo>, userAgent: string, isApp: boolean): NavigationApp[] {
  const isAndroid = /android/i.test(userAgent)
  const isIos = !isAndroid && /iPhone|iPad|iPod|IOS/i.test(userAgent)
  const isMac = !isAndroid && !isIos && /macintosh|mac os x/i.test(userAgent)
  const { HotelName, Geo, GCJ02Geo: { Lat, Lon, Name } } = hotel
  const { appId: src, aMapMarkerUrl, baiduMarkerUrl } = deployment
  const origin = isIos ? '酒店位置' : '我的位置'
  const from = { sid: 'BGVIS1', slat: '\'\'', slon: '\'\'' }
  const to = { did: 'BGVIS2', dlat: Lat, dlon: Lon, dname: Name, dev: 0, t: 0 }
  const location = `${Geo.Lat},${Geo.Lon}`

  const ways = {
    web: {
      autonavi: { address: link(aMapMarkerUrl, { position: `${Lon},${Lat}`, callnative: 1, name: Name }) },
      baidu: { address: link(baiduMarkerUrl, { location, title: '酒店位置', output: 'html', content: HotelName, src, s: 1 }) },
    },
    android: {
      autonavi: { probe: 'com.autonavi.minimap', address: link('amapuri://route/plan/', { ...from, sname: '我的位置', ...to }) },
      baidu: {
        probe: 'com.baidu.BaiduMap',
        address: link('bdapp://map/traffic', { keyword: HotelName, playMode: 0, resetVoiceMode: 0, src }),
      },
    },
    apple: {
      autonavi: { probe: 'iosamap://', address: link('iosamap://path', { sourceApplication: src, ...from, ...to }) },
      baidu: {
        probe: 'baidumap://',
        address: link('baidumap://map/direction', { origin, destination: `name:${HotelName}|latlng:${location}`, mode: 'driving', src }),
      },
    },
  }
  const { autonavi, baidu } = ways[!isApp ? 'web' : isAndroid ? 'android' : 'apple']
  const since = { name: '苹果自带地图', address: link('maps://', { saddr: origin, daddr: `${HotelName}${Lat},${Lon}`, dirflg: 'd' }) }
  return [{ name: '高德地图', ...autonavi }, { name: '百度地图', ...baidu }, ...isMac || (isIos && isApp) ? [since] : []]
}
