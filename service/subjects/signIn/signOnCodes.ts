import { randomUUID } from 'node:crypto'
import { worldPart } from '../../machinery/world'

/** Codes by which partner platforms hand their users over. Each signs in once, and only by its platform's type of sign-in. */
export const signOnCodesOf = worldPart(() => {
  const issued = new Map<string, { phone: string, type?: number }>()
  return {
    /** Without a type any counts. */
    issue(phone: string, type?: number) {
      const code = randomUUID()
      issued.set(code, { phone, type })
      return code
    },
    take(code: string, type: number) {
      const found = issued.get(code)
      issued.delete(code)
      return found && [undefined, type].includes(found.type) ? found.phone : undefined
    },
  }
})
