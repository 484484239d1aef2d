import { expect, test } from 'vitest'
import { navigationApps } from './navigationApps'

const hotel = { HotelName: 'A&B', Address: '', Geo: { Lat: 1, Lon: 2 }, GCJ02Geo: { Lat: 3, Lon: 4, Name: '#1' } }
const src = 'example.qelvio.app'
const route = 'did=BGVIS2&dlat=3&dlon=4&dname=%231&dev=0&t=0'
const web = [
  'https://uri.amap.com/marker?position=4,3&callnative=1&name=%231',
  `https://api.map.baidu.com/marker?location=1,2&title=酒店位置&output=html&content=A%26B&src=${src}&s=1`,
]

test.each([
  ['Linux; Android 14', false, web],
  ['iPhone OS like Mac OS X', false, web],
  ['Macintosh', false, [...web, 'maps://?saddr=我的位置&daddr=A%26B3,4&dirflg=d']],
  ['Linux; Android 14', true, [
    `amapuri://route/plan/?sid=BGVIS1&slat=''&slon=''&sname=我的位置&${route}`,
    `bdapp://map/traffic?keyword=A%26B&playMode=0&resetVoiceMode=0&src=${src}`,
  ]],
  ['iPhone OS like Mac OS X', true, [
    `iosamap://path?sourceApplication=${src}&sid=BGVIS1&slat=''&slon=''&${route}`,
    `baidumap://map/direction?origin=酒店位置&destination=name:A%26B|latlng:1,2&mode=driving&src=${src}`,
    'maps://?saddr=酒店位置&daddr=A%26B3,4&dirflg=d',
  ]],
])('the ways from %s, inside the app: %s', (userAgent, isApp, addresses) => {
  expect(navigationApps(hotel, userAgent, isApp).map(({ address }) => decodeURI(address))).toEqual(addresses)
})
