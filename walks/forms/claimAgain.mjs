import daily from './claimDaily.mjs'

/** A claim that was taken back is sent again, as it was or changed. */
export default {
  ...daily,
  prepare(subject, world) {
    const { billsOf, moveBill } = subject('bills/bills')
    moveBill(world, billsOf(world).find(({ no }) => no === 'BX20260202'), 'revoked')
  },
  open: ['/pages/expenseControl/ReimbursementBillDetail?BillSerialNo=BX20260202&billType=5', /^重新提交$/],
}
