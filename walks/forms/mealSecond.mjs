import { textOf } from '../page.mjs'
import newest from './meal.mjs'

/** The second generation's form for a meal. */
export default {
  ...newest,
  open: ['/pages/takeOutFood/index'],
  page: 'pages/takeOutFood/index',
  look: (_, page) => ({
    reason: page.querySelector('[aria-label=请填写外卖事由]')?.value,
    application: textOf(page.querySelector('[aria-label=出差申请]')?.parentElement, true),
  }),
  compare: (shown, sent, world) =>
    newest.compare({ ...shown, rows: { ...shown.rows, 出差申请: shown.application.replace(/^出差申请 ?/, '') } }, sent, world),
}
