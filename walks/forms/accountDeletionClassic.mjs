import newest from './accountDeletion.mjs'

/** The same in the classic expense module. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/components/bill/collectionInfoList?type=2'],
  page: 'components/bill/collectionInfoList',
  sends: 'DeleteBillPersonalAccountInfo',
}
