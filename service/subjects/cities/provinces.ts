const citiesByProvince = {
  北京市: ['北京市'],
  上海市: ['上海市'],
  江苏省: ['南京市', '苏州市', '无锡市', '常州市'],
  浙江省: ['杭州市', '宁波市', '温州市'],
  广东省: ['广州市', '深圳市', '佛山市', '东莞市'],
  湖北省: ['武汉市', '宜昌市'],
  四川省: ['成都市', '绵阳市'],
  陕西省: ['西安市', '宝鸡市'],
}

export const provinces = Object.entries(citiesByProvince).map(([Name, cities], index) => {
  const Id = index + 1
  return { Id, Name, cities: cities.map((Name, position) => ({ Id: Id * 100 + position + 1, Name })) }
})

/** Nothing unless the city lies in the province. */
export function areaWithIds(ProvinceId: number, CityId: number) {
  const province = provinces.find(({ Id }) => Id === ProvinceId)
  const city = province?.cities.find(({ Id }) => Id === CityId)
  return city && { ProvinceId, CityId, ProvinceName: province!.Name, CityName: city.Name }
}
