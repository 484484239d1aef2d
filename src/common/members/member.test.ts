import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { openPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { startService } from '../../../service/testing'
import { $dataManager } from '../dataManager'
import { globalData } from '../globalData'
import { handOver } from '../handOver'
import { changeAccount, enterprisesOf, renewAccounts, setMemberId, takeOverAccounts } from './login'
import { setCustomerNull } from './member'
import { changeSettings, GetSettings } from '../settings'
import { createStore } from '../store'
import { useCommonStore } from '../store/common'
import { useIndexCarStore } from '../store/indexCar'
import { useTemporaryStore } from '../store/temporary'

const stored = () => storage.keys().map(storage.get).join()
const newRun = () => createApp({}).use(createStore())

test('a sign-out forgets all that is the member\'s, also where this run has not been, and keeps what is the phone\'s', async () => {
  startService().signIn('traveller')
  const { Token, MemberName } = GetSettings().MemberInfo!
  useCommonStore().updateEnterpriseInfo({ agentAppName: '商旅' })
  Object.assign(useIndexCarStore(), { carPlatFormType: 'secret' })
  newRun()
  changeSettings({ webUrl: 'secret', platId: '7' })
  Object.assign(globalData, { descCode: 'secret', clockLag: 5 })
  useCommonStore().addHistory({ type: 'hotel', data: { Name: 'secret' } })
  useTemporaryStore().setAppkey('secret')
  await $dataManager.setCacheData('draft', 'secret')
  $dataManager.setMemoryData('token', 'secret')
  const handed = handOver<string>()
  handed.put('secret')

  setCustomerNull()
  const inMemory = [globalData, useCommonStore().$state, useTemporaryStore().$state, $dataManager.getMemoryData('token')]
  for (const his of ['secret', Token!, MemberName!]) expect(stored() + JSON.stringify([inMemory, handed.take()])).not.toContain(his)
  expect([GetSettings().platId, globalData.clockLag, useCommonStore().appName]).toEqual(['7', 5, '商旅'])
  newRun()
  expect(useCommonStore().appName).toBe('商旅')
})

test('pages that wait for a member at the end of his session still learn which travellers were corrected', () => {
  startService().signIn('traveller')
  const home = openPage(() => ({}))
  storage.set('savedTravellers', '{"1001":1}')
  setCustomerNull()
  expect(storage.get('savedTravellers')).toBe('{"1001":1}')
  home.close()
  setCustomerNull()
  expect(storage.get('savedTravellers')).toBeNull()
})

test('a member keeps his things with another of his accounts; somebody else who signs in finds none of them', () => {
  const service = startService()
  service.signIn('traveller')
  changeSettings({ cityRecordListN: ['苏州'] })
  service.signIn('traveller')
  changeAccount(GetSettings().Customers!.at(-1)!, {})
  expect(GetSettings().cityRecordListN).toEqual(['苏州'])
  service.signIn('approver')
  expect(GetSettings().cityRecordListN).toBeUndefined()
})

test('only who signs in again finds the rides that he has called', () => {
  const service = startService()
  service.signIn('traveller')
  openPage(() => ({}), {}, 'pages/car/index/index')
  const [account] = GetSettings().Customers!
  changeSettings({ calledRides: [{ OrderSerialNo: 'R1' }] })
  setCustomerNull()
  changeAccount(account!, {})
  expect(GetSettings().calledRides).toHaveLength(1)
  setCustomerNull()
  changeAccount({ ...account!, MemberId: 'B' }, {})
  expect(GetSettings().calledRides).toBeUndefined()
})

test('a work number stays his account in its enterprise, decides its bills, and is the same person at the next sign-on', () => {
  startService().signIn('traveller')
  changeSettings({ cityRecordListN: ['苏州'] })
  const accounts = GetSettings().Customers!
  changeAccount({ ...accounts[0]!, MemberId: 'B', Token: 'b' }, {})
  const [own, other] = accounts.map(({ EnterpriseId }) => setMemberId({}, EnterpriseId))
  expect([own, other]).toMatchObject([{ MemberId: 'B' }, { MemberId: accounts[1]!.MemberId }])
  changeAccount(accounts[1]!, {})
  // A list of his enterprises names his first number in each.
  renewAccounts(accounts.map(account => ({ ...account, Token: 'new' })))
  expect(enterprisesOf(GetSettings())).toMatchObject([{ MemberId: 'B' }, { ...accounts[1], Token: 'new' }])
  takeOverAccounts(accounts.slice(0, 1))
  expect(GetSettings().cityRecordListN).toEqual(['苏州'])
})
