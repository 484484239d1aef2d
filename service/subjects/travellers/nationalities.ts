import { pinyin } from 'pinyin-pro'
import { idCard, type IdentityType, passport } from '../../../src/common/endpoints/travellers/identity'

export const china = 1

/** The first eight are the frequent ones. */
const names = `中国 中国香港 中国澳门 中国台湾 美国 日本 韩国 新加坡 阿根廷 埃及 爱尔兰 奥地利 澳大利亚 巴西 比利时 波兰 丹麦 德国 俄罗斯 法国
  菲律宾 芬兰 荷兰 加拿大 柬埔寨 肯尼亚 老挝 马来西亚 蒙古 墨西哥 南非 挪威 葡萄牙 瑞典 瑞士 沙特阿拉伯 泰国 土耳其 西班牙 希腊 新西兰 意大利
  印度 印度尼西亚 英国 越南 智利`.split(/\s+/)

export const nationalities = names.map((ChineseName, index) => {
  const syllables = pinyin(ChineseName, { toneType: 'none', type: 'array', v: true })
  return {
    AbbreviationId: index + 1,
    ChineseName,
    spelling: syllables.join(''),
    initials: syllables.map(([first]) => first).join(''),
    isHot: index < 8,
  }
})

export const identityNames: Record<number, string> = {
  [idCard]: '身份证',
  [passport]: '护照',
  3: '港澳通行证',
  4: '回乡证',
  5: '台胞证',
  6: '外国人永久居留身份证',
}

/** Without a nationality, all of them. */
export function identityTypesOf(nationality: number): IdentityType[] {
  const ids = [[1, 2, 3, 4, 5, 6], [1, 2, 3], [2, 4], [2, 4], [2, 5]][nationality] ?? [2, 6]
  return ids.map(Id => ({ Id, Name: identityNames[Id]! }))
}
