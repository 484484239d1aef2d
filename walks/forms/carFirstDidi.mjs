import own from './carLineDidi.mjs'

/** The first car form, for DiDi. */
export default {
  ...own,
  open: ['/pages/car/didi/index', /^滴滴企业版/],
  page: 'pages/car/didi/index',
  but: /^极速打车|首页|行程|我的/,
}
