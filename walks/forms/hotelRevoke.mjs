import { givenUp } from './flightCancel.mjs'

export default givenUp('hotel', ['H20260301', 'H20260303', 'H20260312'], /^撤销审批$/, 'TMC/RevokeOrder')
