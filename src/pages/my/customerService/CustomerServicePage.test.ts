import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetServerPhone } from '@/common/endpoints/app/config'
import { GetQuestionType } from '@/common/endpoints/feedback/questions'
import { refuse, startService } from '../../../../service/testing'
import { CustomerServicePage } from './CustomerServicePage'

test('the parts load apart, and the call button waits for its number', async () => {
  const service = startService()
  service.signIn('traveller')
  const makeCall = phone.makeCall = vi.fn()
  const arrive = service.slow(GetServerPhone.address)
  service.answerNext(GetQuestionType.address, refuse('稍后再试'))
  const page = openPage(CustomerServicePage)
  await page.fire('load')
  await expect.poll(() => page.questions.length).toBe(4)
  await page.fire('barButtonTap')
  expect([dialogs.toast?.title, makeCall.mock.calls]).toEqual(['稍后再试', []])

  arrive()
  await expect.poll(() => page.fire('barButtonTap').then(() => makeCall.mock.calls)).toEqual([['400-000-1020']])
  page.openType({ TypeId: 19, TypeName: 'a&TypeId=5' })
  expect(currentPage()!.query).toEqual({ TypeId: '19', title: 'a&TypeId=5' })
})
