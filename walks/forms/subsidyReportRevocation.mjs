import { stands } from '../compare.mjs'
import report from './subsidyReport.mjs'

/** A report is taken back before it is approved. */
export default {
  ...report,
  open: [report.open[0], /审批中/],
  submit: /^撤销审批$/,
  sends: 'newTravelSubsidy/cancelAudit',
  compare: (shown, sent) => stands('month', shown, sent.subsidyMonth),
}
