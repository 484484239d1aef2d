import { same } from '../compare.mjs'

const titles = { 4: '响应速度', 1: '服务态度', 5: '处理结果' }

/** The member rates how his complaint was handled. */
export default {
  member: ['traveller'],
  open: ['/pages/my2.0/feedback/index', /价格异议/, /评价服务/],
  page: 'pages/my2.0/feedback/detail',
  popup: /评价服务/,
  submit: /^提交评价$/,
  patience: 20,
  sends: 'feedback/evaluation/save',
  look: (_, popup) => ({
    stars: Object.fromEntries(Object.entries(titles).map(([key, title]) =>
      [key, popup.querySelector(`[aria-label=${title}] [aria-checked=true]`)?.getAttribute('aria-label')])),
  }),
  compare: ({ stars }, sent) => same('stars', Object.values(stars), Object.keys(stars).map(key => `${sent.typeValueMap[key]}星`)),
}
