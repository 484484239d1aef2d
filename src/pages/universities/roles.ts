/** The roles that a user can be verified for, and their benefits. */
export const roles = [
  { key: 'student', name: '学生', label: '学生优惠', desc: '大陆在校学生', tabTitle: '学生认证', roleType: 2, flightSaving: '15%', hotelPrice: '82折' },
  { key: 'teacher', name: '教师', label: '教师优惠', desc: '大陆在职教师', tabTitle: '教师认证', roleType: 1, flightSaving: '20%', hotelPrice: '82折' },
]
export type Role = typeof roles[number]
