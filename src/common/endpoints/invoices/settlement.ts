import { untyped } from '../../endpoint'

export const pageSettlementOrderApi = untyped('norvant-m-api', 'settlement/order/page', 'POST')
export const previewSettlementOrderApi = untyped('norvant-m-api', 'settlement/order/preview', 'POST')
export const applySettlementOrderApi = untyped('norvant-m-api', 'settlement/order/apply', 'POST')
export const pageSettlementInvoiceApi = untyped('norvant-m-api', 'settlement/order/invoice/page', 'POST')
export const pageSettlementInvoiceOrderApi = untyped('norvant-m-api', 'settlement/order/invoice/order/page', 'POST')
export const getSettlementInvoiceInfoApi = untyped('norvant-m-api', 'settlement/order/invoice/info', 'POST')
