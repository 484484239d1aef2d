type Country = [name: string, english: string]
type Row = [id: number, name: string, english: string, country: Country, longitude: number, latitude: number]

const hongKong: Country = ['中国香港', 'Hong Kong, China']
const macao: Country = ['中国澳门', 'Macao, China']
const taiwan: Country = ['中国台湾', 'Taiwan, China']
const japan: Country = ['日本', 'Japan']
const thailand: Country = ['泰国', 'Thailand']
const usa: Country = ['美国', 'United States']

const rows: Row[] = [
  [3101, '阿姆斯特丹', 'Amsterdam', ['荷兰', 'Netherlands'], 4.9, 52.37],
  [3102, '曼谷', 'Bangkok', thailand, 100.5, 13.75],
  [3103, '柏林', 'Berlin', ['德国', 'Germany'], 13.4, 52.52],
  [3104, '清迈', 'Chiang Mai', thailand, 98.98, 18.79],
  [3105, '迪拜', 'Dubai', ['阿联酋', 'United Arab Emirates'], 55.27, 25.2],
  [3106, '福冈', 'Fukuoka', japan, 130.4, 33.59],
  [3107, '河内', 'Hanoi', ['越南', 'Vietnam'], 105.85, 21.03],
  [3108, '香港', 'Hong Kong', hongKong, 114.17, 22.3],
  [3109, '伊斯坦布尔', 'Istanbul', ['土耳其', 'Türkiye'], 28.98, 41.01],
  [3110, '雅加达', 'Jakarta', ['印度尼西亚', 'Indonesia'], 106.85, -6.2],
  [3111, '吉隆坡', 'Kuala Lumpur', ['马来西亚', 'Malaysia'], 101.69, 3.14],
  [3112, '京都', 'Kyoto', japan, 135.77, 35.01],
  [3113, '伦敦', 'London', ['英国', 'United Kingdom'], -0.13, 51.51],
  [3114, '洛杉矶', 'Los Angeles', usa, -118.24, 34.05],
  [3115, '澳门', 'Macao', macao, 113.55, 22.19],
  [3116, '墨尔本', 'Melbourne', ['澳大利亚', 'Australia'], 144.96, -37.81],
  [3117, '米兰', 'Milan', ['意大利', 'Italy'], 9.19, 45.46],
  [3118, '纽约', 'New York', usa, -74.01, 40.71],
  [3119, '大阪', 'Osaka', japan, 135.5, 34.69],
  [3120, '巴黎', 'Paris', ['法国', 'France'], 2.35, 48.86],
  [3121, '首尔', 'Seoul', ['韩国', 'South Korea'], 126.98, 37.57],
  [3126, '新加坡', 'Singapore', ['新加坡', 'Singapore'], 103.85, 1.29],
  [3122, '悉尼', 'Sydney', ['澳大利亚', 'Australia'], 151.21, -33.87],
  [3123, '台北', 'Taipei', taiwan, 121.56, 25.04],
  [3124, '东京', 'Tokyo', japan, 139.69, 35.69],
  [3125, '苏黎世', 'Zurich', ['瑞士', 'Switzerland'], 8.54, 47.37],
]

/** Sorted by their English names. */
export const abroadCities = rows.map(([id, name, english, [country, countryEnglish], longitude, latitude]) =>
  ({ id, name, english, country, countryEnglish, longitude, latitude, hasAirport: true, hasStation: true }))
export type AbroadCity = typeof abroadCities[number]

export const hotAbroad = ['香港', '新加坡', '东京', '曼谷', '首尔', '澳门', '伦敦', '巴黎', '纽约']
