import { afterEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'

afterEach(() => vi.unstubAllEnvs())

test('a build for WeChat under an address of its own calls in the name of WeChat', async () => {
  vi.stubEnv('VITE_WEB_SITE_URL', 'https://travel.firm.test/')
  vi.stubEnv('VITE_PLAT_ID', '1033')
  vi.stubEnv('VITE_REF_ID', '7')
  vi.resetModules()
  const { configuredIds, isSpecialPlat } = await import('./addresses')
  expect([configuredIds(), isSpecialPlat()]).toMatchObject([{ plantId: '1033', refId: '7' }, true])
})

test.each([
  ['', '/norvant/', '1020', 'https://m-uat.veldra.example/'],
  ['https://fs.norvant.example', 'https://api.norvant.example/norvant/', '1040', 'https://m-uat.veldra.example/'],
  ['https://travel.firm.test/app/', '/norvant/', '1020', 'https://travel.firm.test/app/'],
])('a build for "%s" reaches its service, and partners find the way back', async (site, apiUrl, plantId, wayBack) => {
  vi.stubEnv('VITE_WEB_SITE_URL', site)
  vi.resetModules()
  const { getCurrentWebsiteUrl, service } = await import('./addresses')
  const { createStore } = await import('./store')
  const { useCommonStore } = await import('./store/common')
  createApp({}).use(createStore())
  useCommonStore().updateEnterpriseInfo({ agentPlatId: '1004' })
  expect(service).toMatchObject({ apiUrl, plantId })
  expect(getCurrentWebsiteUrl()).toBe(wayBack)
})

test('the address of a folder may lack its last slash', async () => {
  vi.stubEnv('VITE_API_URL', 'https://api.firm.test/norvant')
  vi.resetModules()
  expect((await import('./addresses')).service.apiUrl).toBe('https://api.firm.test/norvant/')
})
