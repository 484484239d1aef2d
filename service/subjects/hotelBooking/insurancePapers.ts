import { route } from '../../machinery/routes'

/** The cancellation insurance's papers, by the number of their page. */
const papers: Partial<Record<string, string[]>> = {
  2: ['免责条款', '投保前已知行程无法成行的，不予赔付。', '已办理入住的间夜，不予赔付。'],
  3: ['授权委托书', '本人委托预订平台代为投保酒店取消险，并在出险后代为提交理赔申请。'],
  4: ['酒店取消保险条款', '保险期间自酒店确认订单时起，至离店日止。', '赔付金额以酒店实际扣除的房费为限。'],
  5: ['产品说明', '入住前因故取消订单的，按酒店扣除房费的90%赔付。', '订单取消后，可在订单详情中申请理赔。'],
}

export const paperOf = (title: string, texts: string[]) =>
  `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title><body style="margin: 20px; font: 16px/1.75 sans-serif; color: #1f2329"><h2>${title}</h2>
${[...texts, '本页是本地服务的示例文本，不具有法律效力。'].map(text => `<p>${text}</p>`).join('')}`

route('GET', '/agreement/hybrid/html/cancellation/:page', ({ req, html }) => {
  const [title, ...texts] = papers[parseInt(req.param('page'))] ?? []
  if (title) return html(paperOf(title, texts))
})
