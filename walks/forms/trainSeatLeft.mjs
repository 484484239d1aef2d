import { seatAnswer } from './trainSeatTaken.mjs'

export default seatAnswer(/^取消占座$/, /^确认出票$/, 0)
