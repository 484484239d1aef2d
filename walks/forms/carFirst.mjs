import own from './carLine.mjs'

/** The first car form, for our own services. Its order goes out from the page that it opens. */
export default {
  ...own,
  open: ['/pages/car/didi/index', /^极速打车/],
  page: 'pages/car/didi/index',
  sends: 'none',
  but: /^滴滴|首页|行程|我的/,
  handedOver: ({ kit, GetSettings }) => kit.currentPage().route === 'pages/car/index/index' && GetSettings().ride?.tcCarParams,
}
