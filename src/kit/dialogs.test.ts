import { expect, test } from 'vitest'
import { dialogs, hideToast, noteTap, showModal, showToast } from './dialogs'

test('a question takes away the message over which it was asked for, not the one that comes with it', () => {
  showToast({ title: '已保存' })
  noteTap()
  void showModal({ title: '', content: '删除？' })
  expect(dialogs.toast).toBeUndefined()

  noteTap()
  showToast({ title: '请选择' })
  void showModal({ title: '', content: '选择哪一个？' })
  expect(dialogs.toast?.title).toBe('请选择')
  hideToast()
  dialogs.modals = []
})
