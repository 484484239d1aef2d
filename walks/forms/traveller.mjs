import { same } from '../compare.mjs'
import { isVisible, readPage } from '../page.mjs'

/** A traveller is added or changed, with his certificates. */
export default {
  member: ['traveller', 'traveller', 'voyager', 'consultant', 'pointsSaver'],
  open: [
    random => `/pages/common2.0/passenger/index?productType=${random.of([5, 1, 4])}`,
    /^外部人员/, /新增常用|编辑/,
  ],
  page: 'pages/common2.0/passenger/PassengerEdit',
  submit: /^确认$/,
  patience: 15,
  sends: 'MaintainPassengerV2',
  taps: [[3, /添加证件|有效期|期限|性别|国籍|出生日期|转为拼音/]],
  look: (_, page) => ({
    certificates: [...page.querySelectorAll('[role=group][aria-label]')].filter(isVisible).map((group) => {
      const { rows, chosen } = readPage(group)
      return `${group.getAttribute('aria-label')} ${rows.证件号码} ${chosen.期限类型 === '长期' ? '长期' : rows.有效期至}`
    }),
  }),
  compare({ rows, chosen, certificates }, sent, { subject }) {
    const { nationalities } = subject('travellers/nationalities')
    return [
      same('name', rows['中/英姓名'], sent.Name),
      same('English name', [rows.英文姓, rows.英文名], [sent.ElastName, sent.EFirstName]),
      same('sex', chosen.性别, sent.Sex ? '男' : '女'),
      // A new guest of a hotel has none of his own.
      same('nationality', rows.国籍, nationalities.find(({ AbbreviationId }) => AbbreviationId === (sent.AbbreviationId || 1))?.ChineseName),
      same('birthday', rows.出生日期, sent.Birthday),
      same('phone', rows.手机号, sent.Phone),
      same('mail', rows.电子邮箱, sent.Email),
      same('certificates', certificates, sent.IdentityInfos.map(one =>
        `${one.IdentityName} ${one.IdentityNo} ${one.IsLongTermEffective ? '长期' : one.ValidityDayStr}`)),
    ].flat()
  },
}
