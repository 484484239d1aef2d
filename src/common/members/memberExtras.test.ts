import { beforeEach, expect, test } from 'vitest'
import { createApp } from 'vue'
import { carrier } from '@/kit/http'
import { takeOverAccounts } from './login'
import { checkPrivilegeStaff, refreshCustomerBaseInfo } from './memberExtras'
import { GetSettings, isPrivileged, SetSettings } from '../settings'
import { createStore } from '../store'

const answer = (reply: object) => {
  carrier.fetch = async () => Response.json(reply)
}
const privileged = (IsPrivilegeStaff: boolean) => answer({ Code: '0000', Data: { IsPrivilegeStaff } })
const signIn = (MemberId: string) => SetSettings({ MemberInfo: { MemberId, Token: 't' } })

beforeEach(() => void createApp({}).use(createStore()))

test('only a member\'s first check waits for the service', async () => {
  signIn('A')
  answer({ Code: '2000' })
  expect(await checkPrivilegeStaff()).toBe(false)
  privileged(true)
  expect(await checkPrivilegeStaff()).toBe(true)
  expect(isPrivileged()).toBe(true)

  carrier.fetch = () => new Promise(() => {})
  expect(await checkPrivilegeStaff()).toBe(true)

  // What is known of one member says nothing about the next.
  takeOverAccounts([{ MemberId: 'B', MemberName: '', Token: 't', EnterpriseId: 1, EnterpriseName: '' }])
  answer({ Code: '2000' })
  expect(await checkPrivilegeStaff()).toBe(false)
  expect(GetSettings().isPrivilegeStaffs).toBeUndefined()
  expect(isPrivileged()).toBe(false)
})

test('departments and phone are refreshed, unless another member has come in meanwhile', async () => {
  const CustomerBaseInfos = [{ DepartmentInfoList: [{ Id: 1 }], Customer: { CustomerPhone: '13800000000' } }]
  signIn('A')
  answer({ Code: '0000', Data: { CustomerBaseInfos } })
  await refreshCustomerBaseInfo()
  expect(GetSettings()).toMatchObject({ CustomerDepartmentList: [{ Id: 1 }], phone: '13800000000' })
  const refreshed = refreshCustomerBaseInfo()
  signIn('B')
  await refreshed
  expect(GetSettings().phone).toBeUndefined()
})
