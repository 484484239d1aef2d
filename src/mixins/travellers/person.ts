import type { NamedTraveller } from '@/common/endpoints/orderForm/types'

declare const isKey: unique symbol
/** Tells people apart, wherever their records come from. What is said of somebody hangs on it. */
export type PersonKey = string & { [isKey]: true }

/** An employee has a `CustomerId`, whoever was added to the list an `Id`, and whoever was typed in only his name. */
export const personKey = ({ CustomerId, Id, Name, CustomerName }: NamedTraveller & { CustomerName?: string }) =>
  (CustomerId ? `employee ${CustomerId}` : Id ? `record ${Id}` : `name ${Name || CustomerName || ''}`) as PersonKey
