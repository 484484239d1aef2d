import { GetDisAreaList } from '../../../src/common/endpoints/cities/regions'
import { answer, okFields } from '../../machinery/answer'
import { provinces } from './provinces'

/** 东莞 has none. */
const districtsByCity: Record<string, string> = {
  北京市: '东城区 西城区 朝阳区 海淀区 丰台区',
  上海市: '黄浦区 徐汇区 长宁区 静安区 浦东新区',
  南京市: '玄武区 秦淮区 鼓楼区',
  苏州市: '姑苏区 虎丘区 吴中区',
  无锡市: '梁溪区 滨湖区',
  常州市: '天宁区 钟楼区',
  杭州市: '上城区 西湖区 滨江区',
  宁波市: '海曙区 鄞州区',
  温州市: '鹿城区 瓯海区',
  广州市: '越秀区 天河区 海珠区',
  深圳市: '福田区 南山区 宝安区',
  佛山市: '禅城区 顺德区',
  武汉市: '江岸区 武昌区 洪山区',
  宜昌市: '西陵区 夷陵区',
  成都市: '锦江区 武侯区 青羊区',
  绵阳市: '涪城区 游仙区',
  西安市: '碑林区 雁塔区 未央区',
  宝鸡市: '渭滨区 金台区',
}

const cities = provinces.flatMap(province => province.cities.map(({ Id, Name }) => ({
  Id,
  Name,
  province,
  districts: districtsByCity[Name]?.split(' ').map((Name, index) => ({ Id: Id * 100 + index + 1, Name })) ?? [],
})))

/** Nothing unless the district lies in the city, or the city has none. */
export function regionWithIds(CityId: number, DisAreaId?: number) {
  const city = cities.find(({ Id }) => Id === CityId)
  const district = city?.districts.find(({ Id }) => Id === DisAreaId)
  if (!city || (city.districts.length ? !district : DisAreaId)) return undefined
  const { province, Name: CityName } = city
  return { ProvinceId: province.Id, ProvinceName: province.Name, CityId, CityName, DisAreaId, DisAreaName: district?.Name }
}

answer(GetDisAreaList, ({ Cid }) => okFields({ List: cities.find(({ Id }) => Id === Cid)?.districts ?? [] }))
