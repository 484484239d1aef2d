type Names = Partial<Record<string, string>>

export const couponTypes: Names = { 1: '立减券' }
export const couponProductLines: Names = { 1: '国内因公酒店' }
export const productLines: Names = { 1: '酒店', 5: '机票', 6: '火车票', 7: '用车', 10: '外卖' }
export const channels: Names = { 1020: 'app', 1028: '钉钉', 1035: '企业微信', 1005: '分销', 1040: '飞书' }

export const green = 'bg-ok/10 text-ok'
export const red = 'bg-price/10 text-price'
export const couponStates = [{ name: '待使用', look: green }, { name: '已使用', look: 'bg-page text-ink-3' }, { name: '已过期', look: red }]
