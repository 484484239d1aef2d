import { same } from '../compare.mjs'

/** Vouchers for a payment by business card, which can be saved once. */
export default {
  member: ['noHotels'],
  open: ['/pages/tripay/consumptionList', /滨江咖啡/],
  page: 'pages/index/ConsumptionDetail',
  submit: /^保存$/,
  sends: 'savePayInfo',
  but: /^取消$/,
  taps: [[3, /拍摄消费凭证/]],
  compare: ({ form, pictures }, sent) => [
    same('payment', form.query.id, sent.id),
    same('pictures', pictures, sent.payCertificateImageUrlList),
  ].flat(),
}
