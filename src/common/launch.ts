import { afterDrawing } from '@/kit/timers'
import { currentApi, getUrlConfig, service } from './addresses'
import { $dataManager } from './dataManager'
import { $Sensors } from './analytics/sensors'
import { setClockBy } from './clock'
import { GetSystemTime } from './endpoints/app/config'
import { ask, GetResultState } from './request'
import { changeSettings, version } from './settings'

/** Until the service answers, the app goes by the error that the phone's clock had at the last launch. */
export function askServiceClock() {
  void setClockBy(async () => {
    const reply = await ask(GetSystemTime, {})
    return GetResultState(reply) ? reply!.Now : undefined
  })
}

/** Prepares the settings record and the holiday calendar; the first page does not wait for the calendar. */
export async function launch() {
  getUrlConfig()
  $Sensors.init()
  changeSettings({
    webSiteUrl: service.webSiteUrl,
    // A reload may skip the start page, and the web-view pages read this.
    currentApi: currentApi(),
    Version: version,
    SinglePointLoginProductType: 0,
  })
  await afterDrawing()
  askServiceClock()
  const holidays = await $dataManager.getDBData('globalData', 'HOLIDAYS') as unknown[] | undefined
  if (holidays?.length && !$dataManager.getMemoryData('HOLIDAYS')) $dataManager.setMemoryData('HOLIDAYS', holidays)
}
