import { expect, test } from 'vitest'
import { cover } from '@/kit/cover'
import { Validate12306TravelerLogin } from '@/common/endpoints/train/account12306'
import { GetSettings } from '@/common/settings'
import { okFields, refuse, startService } from '../../../service/testing'
import { fetch12306Account } from './railAccount'

test('the rail account is kept only when it is signed in, and the check always ends', async () => {
  const service = startService()
  const { address } = Validate12306TravelerLogin
  service.signIn('traveller')
  service.failNext(address)
  await expect(fetch12306Account()).rejects.toBeNull()
  service.answerNext(address, refuse('未登录'))
  await expect(fetch12306Account()).rejects.toMatchObject({ Msg: '未登录' })
  expect([GetSettings().account12306, !!cover.value]).toEqual([undefined, false])

  service.answerNext(address, okFields({ AccountNo: 'chen' }))
  await fetch12306Account()
  expect(GetSettings()).toMatchObject({ IsChangeRebuy: false, account12306: 'chen' })
})
