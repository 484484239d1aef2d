import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { failureText, tellRefusal } from './refusals'

test('a program error is reported, and never read out', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const error = await Promise.resolve({} as { data: { list: string[] } }).then(({ data }) => data.list).catch(error => error)
  expect(failureText(error)).toBe('出错了，请稍后再试')
  tellRefusal(error)
  expect(dialogs.toast?.title).toBe('出错了，请稍后再试')
  expect(report.mock.calls).toEqual([[error], [error]])
  expect([failureText(null), failureText({ Msg: '系统繁忙' }), failureText({}), failureText(undefined)])
    .toEqual(['网络异常，请检查网络', '系统繁忙', '没有加载出来', '没有加载出来'])
})
