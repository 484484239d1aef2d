import { billEndpoints } from './b2b/bill'
import { b2bCommonEndpoints } from './b2b/common'
import { customerEndpoints } from './b2b/customer'
import { flightEndpoints } from './b2b/flight'
import { hotelEndpoints } from './b2b/hotel'
import { orderEndpoints } from './b2b/order'
import { trainEndpoints } from './b2b/train'

export const b2bEndpoints = {
  ...customerEndpoints,
  ...billEndpoints,
  ...flightEndpoints,
  ...trainEndpoints,
  ...b2bCommonEndpoints,
  ...orderEndpoints,
  ...hotelEndpoints,
}

export const LoginV2 = { ...b2bEndpoints.Login, method: 'POST' as const }
