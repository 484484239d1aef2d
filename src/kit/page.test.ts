import { expect, test } from 'vitest'
import { showModal } from './dialogs'
import { currentPage, onBackPress, openPage, pressBack } from './page'

test('the way back closes what lies on top, and the page last of all', async () => {
  const open = ['form', 'example']
  const popup = (name: string) => () => open.at(-1) === name && !!open.pop()
  openPage(() => ({}), {}, 'pages/below')
  openPage(() => {
    open.forEach(name => onBackPress(popup(name)))
    return {}
  })
  const answer = showModal({ title: '', content: '提交吗？', showCancel: true })

  const seen = []
  for (let tap = 0; tap < 4; tap++) {
    await pressBack()
    seen.push([open.length, currentPage()!.route])
  }
  expect((await answer).cancel).toBe(true)
  expect(seen).toEqual([[2, 'pages/test'], [1, 'pages/test'], [0, 'pages/test'], [0, 'pages/below']])
})
