import newest from './trainTransfer.mjs'

/** The second generation's train form, which only serves two trains with a change between them. */
export default {
  ...newest,
  open: [...newest.open.slice(0, 3), { to: '/pages/product2.0/train/detail/detailTransfer', given: 'transfer' }, /^订$/, /^知道了$/],
  page: 'pages/product2.0/train/writeOrder/writeOrder',
}
