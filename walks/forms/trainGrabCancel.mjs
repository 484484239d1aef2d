import { givenUp } from './flightCancel.mjs'

export default givenUp('train', ['T20260403'], /^取消抢票$/, 'CancelGrabOrder')
