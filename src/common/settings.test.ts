import { expect, test } from 'vitest'
import { startService } from '../../service/testing'
import { changeSettings, GetSettings } from './settings'

test('whoever changes what he has read of a long list changes nothing for others until it is written', () => {
  startService()
  const Customers = Array.from({ length: 300 }, (_, id) => ({ EnterpriseId: id, EnterpriseName: `${id}`, MemberId: `${id}`, Token: '' }))
  changeSettings({ Customers, isLogin: true })
  const own = GetSettings()
  own.Customers!.pop()
  expect([own.Customers!.length, GetSettings().Customers!.length]).toEqual([299, 300])
  own.Customers = []
  expect([{ ...own }.Customers, GetSettings()]).toEqual([[], { ...GetSettings(), Customers }])
  expect(changeSettings(({ Customers }) => Customers!.splice(2)).Customers).toHaveLength(2)
  expect(GetSettings().Customers).toHaveLength(2)
})
