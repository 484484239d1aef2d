import { navigateBack, pressBack, redirectTo } from '@/kit/page'

/** After a payment the way back leads to the hotel home. */
export const hotelGoBack = (fromPage?: string) =>
  pressBack(() => fromPage === 'paysuccess' ? redirectTo('/pages/hotel/index/index', { source: 'paysuccess' }) : navigateBack())
