import newest from './payeeAccount.mjs'

/** The same in the classic expense module, where banks and branches are picked. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/components/bill/saveCollectionInfo'],
  page: 'components/bill/saveCollectionInfo',
  sends: 'SaveBillPersonalAccountInfo',
}
