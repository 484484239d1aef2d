import { givenUp } from './flightCancel.mjs'

export default givenUp('train', ['T20260402', 'T20260410', 'T20260411'], /^取消订单$/, 'CancelTrainOrder')
