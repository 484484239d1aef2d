import { draft, draftWhileOpen } from '@/kit/draft'
import { pick } from '@/common/utils/pick'

/** What has been entered outlives the app's end. Never a password. */
export const keepFields = <Form extends object>(form: Form, ...fields: (Exclude<keyof Form, 'password'> & string)[]) =>
  void Object.assign(form, draft(fields.join(), () => pick(form, fields))())

/**
 * Whoever reads an SMS in another app may come back to a fresh page, so a form that waits for a code keeps what has been entered: the
 * code as long as the page is open.
 */
export function keepCodeForm<Form extends object>(form: Form & { password?: never }, code: keyof Form & string, name = 'codeForm') {
  const takeForm = draft(name, () => ({ ...form, [code]: undefined }))
  const takeCode = draftWhileOpen(`${name} ${code}`, () => pick<Form>(form, [code]))
  Object.assign(form, takeForm(), takeCode())
}
