import { expect, test } from 'vitest'
import { cover, covering, goWith } from './cover'
import { dialogs, showModal } from './dialogs'
import { currentPage, navigateBack, openPage } from './page'

test('a page is covered as long as anything of its own is under way, but not while it asks the user something', async () => {
  const works: (() => void)[] = []
  const begin = (text?: string) => covering(() => new Promise<void>(resolve => works.push(resolve)), text)
  openPage(() => ({}))
  const below = begin()
  openPage(() => ({}))
  expect(cover.value).toBeUndefined()
  const sent = begin('提交中...')
  await expect(covering(() => Promise.reject(new Error('refused')))).rejects.toThrow('refused')
  expect(cover.value?.text).toBe('提交中...')
  void showModal({ title: '提示', content: '是否继续？' })
  expect(cover.value).toBeUndefined()
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  expect(cover.value).toBeDefined()
  works[1]!()
  await sent
  expect(cover.value).toBeUndefined()

  navigateBack()
  expect(cover.value?.text).toBe('加载中...')
  works[0]!()
  await below
  expect(cover.value).toBeUndefined()
})

test('an answer opens nothing for whoever has left since', async () => {
  const opened: string[] = []
  const page = openPage(() => ({}))
  let arrive = (_: string) => {}
  const tap = () => goWith(() => new Promise<string>(resolve => (arrive = resolve)), answer => opened.push(answer))
  const first = tap()
  expect(cover.value?.page).toBe(currentPage())
  arrive('the chat')
  await first
  const second = tap()
  page.close()
  arrive('over the next page')
  await second
  expect(opened).toEqual(['the chat'])
})
