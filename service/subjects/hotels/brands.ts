export interface BrandGroup {
  id: number
  name: string
  stars: number
  /** Yuan for the plainest room, at the least and at the most. */
  prices: [number, number]
  brands: Brand[]
}

export interface Brand {
  id: number
  name: string
  groupId: number
}

const group = (id: number, name: string, stars: number, prices: [number, number], names: string[]): BrandGroup =>
  ({ id, name, stars, prices, brands: names.map((name, index) => ({ id: id * 100 + index + 1, name, groupId: id })) })

export const brandGroups: [BrandGroup, BrandGroup, BrandGroup, BrandGroup] = [
  group(1, '经济型', 0, [138, 268], ['小满旅店', '晴川轻居', '朝夕驿站', '驿帆酒店', '半山客栈', '青禾旅舍']),
  group(2, '舒适型', 3, [258, 438], ['Veldra轻居', '拾里酒店', '栖木酒店', '云帆酒店', '澄湖酒店', '知白酒店']),
  group(3, '高档型', 4, [428, 788], ['Veldra酒店', '澜庭酒店', '南屿酒店', '松月酒店', '望舒酒店', '鹿野酒店']),
  group(4, '豪华型', 5, [828, 2180], ['Veldra臻选', '云锦酒店', '观澜阁', '清晏酒店', '凌霄阁酒店']),
]

export const brands = brandGroups.flatMap(({ brands }) => brands)

/** The hotel group, whose app this is. */
export const isGroupBrand = (brand?: Brand) => !!brand?.name.startsWith('Veldra')
