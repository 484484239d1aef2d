import { command, type Envelope, query } from '../../endpoint'

export const ForgetPasswordCheck = query<{ phone: string, code: string }, Envelope>('b2b', 'Customer/ForgetPasswordCheck')
export const ForgetPasswordSetPassword = command<
  { phone: string, code: string, Password: string, PasswordA: string },
  Envelope
>('b2b', 'Customer/ForgetPasswordSetPassword')

export const EditPassword = command<{ passwordo: string, password: string }, Envelope>('b2b', 'Customer/EditPassword')
