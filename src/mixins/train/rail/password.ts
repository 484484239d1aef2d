import { phone } from '@/kit/phone'
import { handOver } from '@/common/handOver'
import { onSignOut } from '@/common/members/onSignOut'

interface Credentials {
  AccountNo: string
  AccountPwd: string
}

const secretName = 'railAccount'
let remembered: Credentials | undefined
onSignOut(() => (remembered = undefined))

export function rememberPassword({ AccountNo, AccountPwd }: Credentials) {
  remembered = { AccountNo, AccountPwd }
  phone.keepSecret(secretName, JSON.stringify(remembered)).catch(console.error)
}

/** Empty unless the last password was this account's. */
export async function rememberedPassword(account?: string) {
  const last = remembered ?? await phone.secret(secretName).then(text => JSON.parse(text!) as Credentials).catch(() => undefined)
  return last && last.AccountNo === account ? last.AccountPwd : ''
}

/** The rest of the sign-in travels in the face page's address. */
export const passwordForFaceCheck = handOver<string>()
