import { same } from '../compare.mjs'

/** A new project centre. */
export default {
  member: ['traveller', 'clerk'],
  prepare: (_subject, _world, { enterprise }) => (enterprise.configs[44] = '1'),
  open: ['/pages/project/addProject'],
  page: 'pages/project/addProject',
  submit: /^保存$/,
  orders: 2,
  patience: 10,
  words: (input, phone, random) => random.of(['甲项目', 'A&B=1?', '长'.repeat(120), ' 空 格 ']),
  sends: 'AddProject',
  look: (_, page) => ({ typed: [...page.querySelectorAll('input, textarea')].at(0)?.value }),
  compare: ({ typed }, sent) => same('name', typed?.trim(), sent.ProjectName?.trim()),
}
