import { route } from '../../machinery/routes'
import { paperOf } from '../hotelBooking/insurancePapers'

const papers: Partial<Record<string, string[]>> = {
  notice: ['购票须知', '乘机人的姓名和证件号码须与乘机时出示的证件一致。', '请至少在起飞前90分钟到达机场。'],
  batteries: ['锂电池及危险品乘机须知', '充电宝和备用锂电池不得托运。', '额定能量超过160Wh的锂电池禁止携带。'],
  clauses: ['保险条款', '保险期间自通过安检时起，至离开目的地机场止。'],
  terms: ['投保须知', '每位乘机人每个航段限购一份。', '起飞前退票的，保险一并退保。'],
}

route('GET', '/agreement/flight/:name', ({ req, html }) => {
  const [title, ...texts] = papers[req.param('name')] ?? []
  if (title) return html(paperOf(title, texts))
})

const linked = (name: string) => ({ title: `《${papers[name]![0]}》`, url: `/agreement/flight/${name}` })

export const TicketNotices = ['notice', 'batteries'].map(linked).map(({ title, url }) => ({ ItemTitle: title, DetailURL: url }))
export const InsuranceFiles = ['clauses', 'terms'].map(linked).map(({ title, url }) =>
  ({ InsuranceFileName: title, InsuranceFileURL: url }))
