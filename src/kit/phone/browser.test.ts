import { expect, test, vi } from 'vitest'
import { dialogs } from '../dialogs'
import { browserPhone } from './browser'

test('where a browser gives no window, only a tap that is over is asked for again', async () => {
  vi.stubGlobal('window', { open: () => null })
  const opening = browserPhone.openAddress('https://pay.test/')
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  vi.stubGlobal('event', { type: 'click' })
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await expect(opening).resolves.toBeUndefined()
})
