/*
 * Declares the booking calls for single and return flight orders through `untyped`, so no shapes
 * are stated. `ValidateFlightOrder`, `CheckFlightStandard` and `GetCheckFlightStandard` also exist
 * with types in `cabins.ts` or `changeAndRefund.ts`, so the import path decides which one a caller
 * gets.
 */
import { untyped } from '../../endpoint'

export const GetFlightOrderSubmitInfo = untyped('b2b', 'Flight/GetFlightOrderSubmitInfo')
export const GetFlightOrderSubmitForCommonlyUsed = untyped('b2b', 'Flight/GetFlightOrderSubmitForCommonlyUsed')
export const ValidateFlightOrder = untyped('b2b', 'Flight/ValidateFlightOrder')
export const CheckFlightStandard = untyped('b2b', 'Flight/CheckFlightStandard')
export const CreateFlightOrder = untyped('b2b', 'Flight/CreateFlightOrder')
export const GetReturnFlightOrderSubmitInfo = untyped('b2b', 'Flight/GetReturnFlightOrderSubmitInfo')
export const CreateReturnFlightOrder = untyped('b2b', 'Flight/CreateReturnFlightOrder')
export const GetCheckFlightStandard = untyped('b2b', 'Flight/GetCheckFlightStandard')
export const GetLastFlightOrderCustomer = untyped('b2b', 'Flight/GetLastFlightOrderCustomer')
