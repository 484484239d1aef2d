import { asListed } from '../compare.mjs'

/** An address for paper invoices is deleted. */
export default {
  member: ['accountant'],
  prepare(subject, world, member) {
    const addresses = subject('invoices/addresses').addressesOf(world, member)
    for (const id of ['7001', '7002']) addresses.set(id, { ...addresses.get('1'), ContactName: `收件人${id}`, Address: `世纪大道${id}号` })
  },
  open: ['/pages/invoice/address/address'],
  page: 'pages/invoice/address/address',
  submit: /^删除/,
  inRows: true,
  sends: 'DelMailInfo',
  orders: 2,
  compare: ({ row }, sent, context) => asListed(row, context, 'Mid', sent.Mid, 'Contact', 'Address'),
}
