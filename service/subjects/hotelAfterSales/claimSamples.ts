import { route, svgReply } from '../../machinery/routes'

type Row = [label: string, value: string]

/** A made-up screenshot, with a frame around what the insurer needs to read. */
const screenshot = (title: string, rows: Row[]) => `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="720" viewBox="0 0 300 360"
  font-family="sans-serif" font-size="14" fill="#1f2329">
  <rect width="300" height="360" fill="#f5f5f5"/><rect width="300" height="110" fill="#cfe4ff"/>
  <text x="150" y="50" font-size="17" font-weight="600" text-anchor="middle">${title}</text>
  <rect x="14" y="76" width="272" height="184" rx="10" fill="#fff" stroke="#fa2c2c" stroke-width="2"/>
  ${rows.map(([label, value], index) => `<text x="30" y="${113 + 40 * index}" fill="#676d77">${label}</text>
    <text x="270" y="${113 + 40 * index}" text-anchor="end">${value}</text>`).join('')}
  <rect x="14" y="274" width="272" height="70" rx="10" fill="#fff"/>
  <path d="M34 298h140M34 320h210" stroke="#eceef2" stroke-width="10" stroke-linecap="round"/>
</svg>`

const samples: Record<string, string> = {
  'order.svg': screenshot('酒店订单', [['订单金额', '￥706'], ['酒店名称', '江畔花园酒店'], ['入住日期', '03月10日'], ['离店日期', '03月11日']]),
  'fees.svg': screenshot('费用明细', [['房费', '￥688'], ['酒店取消险', '￥18'], ['优惠', '￥0'], ['合计', '￥706']]),
}

route('GET', '/images/insurance/:name', ({ req }) => svgReply(samples[req.param('name')], { cached: true }))
