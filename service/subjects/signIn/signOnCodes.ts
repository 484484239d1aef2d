import { randomUUID } from 'node:crypto'
import { worldPart } from '../../machinery/world'

/** Codes by which partner platforms hand their users over. Each signs in once. */
export const signOnCodesOf = worldPart(() => {
  const phones = new Map<string, string>()
  return {
    issue(phone: string) {
      const code = randomUUID()
      phones.set(code, phone)
      return code
    },
    take(code: string) {
      const phone = phones.get(code)
      phones.delete(code)
      return phone
    },
  }
})
