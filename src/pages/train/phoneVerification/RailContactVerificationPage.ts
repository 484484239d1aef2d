import { reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, navigateBack, onHide, onShow, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { asTime } from '@/common/calendar/date'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { GetTravelerVerifyResult, type PhoneCheck } from '@/common/endpoints/train/account12306'
import { inform } from '@/common/feedback'
import { $request, messageOf } from '@/common/request'
import { phonesToVerify } from '@/mixins/train/rail/handOver'

/** Empty when the time is up. Whole days are not shown. */
export function countdownText(ms: number) {
  const seconds = Math.floor(ms / 1000)
  if (!(seconds > 0)) return ''
  const hours = Math.floor(seconds / 3600) % 24
  return `有效倒计时${hours ? `${hours}时` : ''}${Math.floor(seconds / 60) % 60}分${seconds % 60}秒`
}

/** A code stays until the railway gives it another expiry. */
function refreshed(held: PhoneCheck, fresh = held): PhoneCheck {
  const { PhoneStatus, PhoneStatusDesc, ExpiredDate, Captcha } = fresh
  return { ...held, PhoneStatus, PhoneStatusDesc, ...(ExpiredDate !== held.ExpiredDate && { ExpiredDate, Captcha }) }
}

export function RailContactVerificationPage() {
  const page = usePage()
  const timers = pageTimers()
  const verificationPassenger = phonesToVerify.take()
  const state = reactive({ entries: [] as PhoneCheck[], serverTime: 0 })
  let ticking: ReturnType<typeof timers.every> | undefined
  const stopCountdowns = () => timers.stop(ticking)

  async function leaveRefused(refusal: unknown) {
    if (!refusal || currentPage() !== page) throw refusal
    await inform(messageOf(refusal))
    navigateBack()
  }

  async function load() {
    if (!verificationPassenger) return
    const { Now } = await $request({ apiName: GetSystemTime, config: { notNeedAbort: true } })
    if (!page.isShown || currentPage() !== page) return
    const reply = await covering(() => $request({ apiName: GetTravelerVerifyResult, params: verificationPassenger })).catch(leaveRefused)
    if (!reply) return
    const fresh = reply.Passengers ?? []
    const held = state.entries
    state.entries = held.length ? held.map(entry => refreshed(entry, fresh.find(({ CertNo }) => CertNo === entry.CertNo))) : fresh
    state.serverTime = asTime(Now).valueOf()
    stopCountdowns()
    if (page.isShown) ticking = timers.every(1000, () => (state.serverTime += 1000))
  }
  onShow(load)
  onHide(stopCountdowns)

  const countdownOf = ({ ExpiredDate = '' }: PhoneCheck) => countdownText(asTime(ExpiredDate).valueOf() - state.serverTime)

  return reactive({ ...toRefs(state), hasPassengers: !!verificationPassenger, load, countdownOf })
}
