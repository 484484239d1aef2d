import { same } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

const kinds = { 学生: 2, 教师: 1 }

/** A student or a teacher applies for his prices. */
export default {
  member: ['traveller', 'pointsSaver'],
  open: ['/pages/universities/authentication', /(学生|教师)优惠/, /认证/],
  page: 'pages/universities/authentication',
  popup: /基础信息填写/,
  submit: /^立即认证$/,
  patience: 20,
  sends: 'saveMemberRoleApplicationRecord',
  taps: [[3, /上传|阅读并同意/]],
  more: [fillsIn],
  compare: ({ text, fields, pictures }, sent) => [
    same('role', kinds[/(学生|教师)证件上传/.exec(text.replaceAll(' ', ''))?.[1]], sent.roleType),
    same('fields', [fields.姓名, fields.身份证号, fields.电话号码], [sent.applicantName, sent.identificationCard, sent.phone]),
    same('picture', pictures, sent.imageUrl),
  ].flat(),
}
