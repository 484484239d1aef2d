import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, pages } from '@/kit/page'
import { getPlatInfoApi } from '@/common/endpoints/app/config'
import { network } from '@/common/sender'
import { refuse, startService } from '../../../service/testing'
import { NetErrorPage } from './NetErrorPage'

let service: ReturnType<typeof startService>
let page: ReturnType<typeof openPage<ReturnType<typeof NetErrorPage>>>

beforeEach(() => {
  service = startService()
  network.isInNoNetPage = true
  page = openPage(NetErrorPage, {}, 'components/netError')
})

test('without a network the page stays; with it the user is back where he was', async () => {
  const below = pages[0]
  service.offline()
  await page.tryAgain()
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
  expect([currentPage()?.route, network.isInNoNetPage, page.isTrying]).toEqual(['components/netError', true, false])

  service.offline(false)
  await page.tryAgain()
  expect(pages).toEqual([below])
  expect(network.isInNoNetPage).toBe(false)
})

test('with nothing below, the login page opens once the edition is known', async () => {
  pages.shift()
  service.offline(false)
  service.answerNext(getPlatInfoApi.address, refuse('系统维护中'))
  await page.tryAgain()
  expect(dialogs.toast?.title).toBe('系统维护中')
  expect(currentPage()?.route).toBe('components/netError')

  await page.tryAgain()
  expect(pages.map(page => page.route)).toEqual(['pages/loginAndRegister/login/login'])
})
