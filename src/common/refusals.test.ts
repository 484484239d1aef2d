import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { refuse, startService } from '../../service/testing'
import { GetSystemTime } from './endpoints/app/config'
import { covering, HideLoading, Loading, Toast } from './feedback'
import { failureText, tellRefusal } from './refusals'
import { $api, $request } from './request'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test('the end of the loading, and any other call\'s, leaves a message standing', async () => {
  Loading()
  service.answerNext(GetSystemTime.address, refuse('系统繁忙'))
  await $request({ apiName: GetSystemTime }).catch(tellRefusal)
  await $api({ apiName: GetSystemTime })
  expect([dialogs.toast?.title, dialogs.cover]).toEqual(['系统繁忙', undefined])

  Toast('请填写事由')
  Loading()
  expect([dialogs.toast?.title, !!dialogs.cover]).toEqual(['请填写事由', true])
  HideLoading()
  expect([dialogs.toast?.title, dialogs.cover]).toEqual(['请填写事由', undefined])
})

test('a page that sends something stays covered whatever other calls end, but not the one below it', async () => {
  openPage(() => ({}))
  openPage(() => ({}))
  let end = () => {}
  const work = covering(() => new Promise<void>(resolve => (end = resolve)), '提交中...')
  await $api({ apiName: GetSystemTime })
  await covering(async () => {})
  expect(!!dialogs.cover).toBe(true)
  navigateBack()
  HideLoading()
  expect(dialogs.cover).toBeUndefined()
  Loading()
  end()
  await work
  expect(!!dialogs.cover).toBe(true)
  HideLoading()
})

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
