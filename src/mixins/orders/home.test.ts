import { beforeEach, expect, test } from 'vitest'
import { agentPlatforms } from '@/common/addresses'
import { addressOf, currentPage, openPage, pages } from '@/kit/page'
import { useCommonStore } from '@/common/store/common'
import { leaveSettings, startService } from '../../../service/testing'
import { goHome, openLineIndex } from './home'

beforeEach(() => void startService().signIn('traveller'))

const open = (...routes: string[]) => routes.forEach(route => openPage(() => ({}), {}, route))
const address = () => addressOf(currentPage()!)

test.each([
  ['veldra', 1, '/pages/index3.0/veldra/index'],
  ['korbin', 1, '/pages/index3.0/index'],
  ['korbin', 0, '/pages/index/index'],
] as const)('in the edition %s, with points %i, an order leads home to %s', (edition, isOpenBonusPoints, home) => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: agentPlatforms[edition] })
  leaveSettings({ isOpenBonusPoints })
  open('pages/order2.0/hotel/detail')
  goHome()
  expect([address(), pages.length]).toEqual([home, 1])
})

test('the home of private bookings is gone back to, however often', () => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: agentPlatforms.pellix })
  const below = pages.length
  for (const _ of [1, 2, 3]) {
    open('pages/order3.0/triplist', 'pages/order3.0/hotel/detail')
    goHome()
  }
  expect([address(), pages.length]).toEqual(['/pages/product2.0/lineIndex?productType=1&from-private-recommend=1', below + 3])
  open('pages/order3.0/triplist', 'pages/order3.0/train/detail')
  openLineIndex(6)
  expect([address(), pages.length]).toEqual(['/pages/product2.0/lineIndex?productType=6&from-private-recommend=1', below + 3])
})
