import type { Traveller } from './travellers'

export interface Colleague extends Partial<Traveller> {
  CustomerName: string
  /** Types of his certificates; an ID card unless told. */
  holds?: number[]
  hasLongTermCard?: boolean
}

const others = '韩雪 罗一舟 邓子墨 曹思远 冯佳 蒋文 杨帆 朱丽 秦朗 尤佳 吕一 施然 孔祥 严冬 金璐 魏来 陶然 姜宁'.split(' ')

/** Employees who cannot sign in. Every enterprise has them. */
export const colleagues: Colleague[] = [
  { CustomerName: '张敏', holds: [1, 2, 3], Sex: 0 },
  { CustomerName: '孙悦', NeedTravelForm: 2, Sex: 0 },
  { CustomerName: '钱程', NeedTravelForm: 2 },
  // Two of one name, neither with a record yet.
  { CustomerName: '张伟', Id: 0, holds: [] },
  { CustomerName: '张伟', Id: 0, holds: [] },
  { CustomerName: '张建国', Message: '该员工账号已停用，无法预订' },
  { CustomerName: '张蕾', Pop: '您没有为该员工预订的权限，请联系管理员' },
  { CustomerName: '马骁', mayNotBook: '差旅权限已暂停，请联系管理员' },
  { CustomerName: '王芳', hidesPhone: true, Sex: 0 },
  { CustomerName: '李强', Birthday: '1900-01-01', holds: [2] },
  { CustomerName: '赵磊', hasLongTermCard: true },
  ...others.map(CustomerName => ({ CustomerName, NeedTravelForm: CustomerName === '姜宁' ? 1 : 0 })),
]

export const colleagueIdAt = (index: number) => `staff+${index + 1}==`
export const colleagueId = (name: string) => colleagueIdAt(colleagues.findIndex(({ CustomerName }) => CustomerName === name))
