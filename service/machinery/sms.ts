import type { Clock } from './clock'

export interface Sms {
  phone: string
  code: string
  /** 1 sign-in, 2 registration of an enterprise, 3 password reset */
  sendtype: number
  /** "HH:mm:ss" */
  time: string
}

const minutesValid = 5

export function createSms(clock: Clock, onSend: (sms: Sms) => void = () => {}) {
  /** The newest first. */
  const outbox: Sms[] = []
  const valid = new Map<string, { code: string, until: number }>()
  return {
    outbox,
    /** A newer code takes the place of an older one. Only mobile numbers get codes. */
    sendCode(phone: string, sendtype: number) {
      if (!/^1\d{10}$/.test(phone)) return false
      const code = String(1000 + (outbox.length * 3571 + 234) % 9000)
      valid.set(`${phone}/${sendtype}`, { code, until: clock.now().add(minutesValid, 'minute').valueOf() })
      const sms = { phone, code, sendtype, time: clock.now().format('HH:mm:ss') }
      outbox.unshift(sms)
      onSend(sms)
      return true
    },
    /** Whether the code is right. A right code is used up. */
    takeCode(phone: string, sendtype: number, code: string) {
      const sent = valid.get(`${phone}/${sendtype}`)
      return sent?.code === code && clock.now().valueOf() < sent.until && valid.delete(`${phone}/${sendtype}`)
    },
  }
}
