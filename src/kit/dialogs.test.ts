import { expect, test, vi } from 'vitest'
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

test('a long message stays until it is read, and takes no taps only as long as it was told to', () => {
  vi.useFakeTimers()
  showToast({ title: '该城市暂不支持查询，'.repeat(3), duration: 500, mask: true })
  vi.advanceTimersByTime(499)
  expect(dialogs.toast?.mask).toBe(true)
  vi.advanceTimersByTime(2000)
  expect(dialogs.toast?.mask).toBe(false)
  vi.advanceTimersByTime(501)
  expect(dialogs.toast).toBeUndefined()
  vi.useRealTimers()
})
