import { covering } from '@/kit/cover'
import { Validate12306TravelerLogin, ValidateLastTrainOrderUserType } from '@/common/endpoints/train/account12306'
import { succeeded } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { changeSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** Name of the member's own rail account. */
    account12306?: string
    /** The railway leaves its orders to the agency. */
    IsChangeRebuy?: boolean | number
  }
}

/** Whether the member's rail account is still signed in. Rejects as `$request` does. */
export async function fetch12306Account() {
  const reply = succeeded(await covering(() => ask(Validate12306TravelerLogin, {})))
  changeSettings({ IsChangeRebuy: false, account12306: reply.AccountNo })
  return reply
}

/** How his last train ticket was bought. */
export const validateLastTrainOrderUserType = () => $request({ apiName: ValidateLastTrainOrderUserType })
