/** `diyPayType` */
export const bearers = [{ value: 1, text: '客户承担' }, { value: 2, text: '公司承担' }]
