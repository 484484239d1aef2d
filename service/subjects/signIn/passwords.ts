import { scryptSync } from 'node:crypto'
import { worldPart } from '../../machinery/world'

const sealed = (phone: string, password: string) => scryptSync(password, phone, 32).toString('hex')

/** Of the made-up people, until they set one. */
const firstPassword = '123456'

/** Everybody's password, and who may set a forgotten one. */
export const passwordsOf = worldPart(() => {
  const passwords = new Map<string, string>()
  const checks = new Set<string>()
  return {
    set: (phone: string, password: string) => void passwords.set(phone, sealed(phone, password)),
    isRight: (phone: string, password: string) => (passwords.get(phone) ?? sealed(phone, firstPassword)) === sealed(phone, password),
    /** Notes that this run of the app has entered the right SMS code for the number. */
    allowReset: (sessionId: string, phone: string, code: string) => void checks.add(`${sessionId} ${phone} ${code}`),
    mayReset: (sessionId: string, phone: string, code: string) => checks.has(`${sessionId} ${phone} ${code}`),
  }
})
