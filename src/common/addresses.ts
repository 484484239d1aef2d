import { deployment } from './deployment'
import type { Settings } from './settings'
import { useCommonStore } from './store/common'

interface Environment {
  web: string
  baseApi: string
  plantId?: string
  refId?: string
}

const production = 'https://api.norvant.example/norvant/'
const test = 'https://api-test.norvant.example/norvant/'
const acceptance = 'https://api-uat.norvant.example/norvant/'

/** Maps the address of a web build to the service that it calls. The first match wins. */
const EnvironmentTable: Environment[] = [
  { web: 'https://m.norvant.example/', baseApi: deployment.apiUrl || production, plantId: deployment.platId, refId: deployment.refId },
  { web: 'https://m-test-out.norvant.example/', baseApi: 'https://api-test-out.norvant.example/norvant/', plantId: '1020' },
  { web: 'https://wx-test.norvant.example/', baseApi: test, plantId: '1033' },
  { web: 'https://dd-test.norvant.example/', baseApi: 'https://api.norvant.example/norvantdd/', plantId: '1028' },
  { web: 'https://dd.norvant.example/', baseApi: production, plantId: '1028', refId: '153' },
  { web: 'https://wx.norvant.example/', baseApi: production, plantId: '1033' },
  { web: 'https://fx.norvant.example/', baseApi: production, plantId: '1035' },
  { web: 'https://dd.trelis.example/', baseApi: 'https://api.norvant.example/trelis/', plantId: '1028' },
  { web: 'https://m-test.norvant.example/', baseApi: test, plantId: '1020' },
  { web: 'https://m-uat.norvant.example/', baseApi: acceptance, plantId: '1020' },
  { web: 'https://book-uat.norvant-travel.example/', baseApi: acceptance, plantId: '1020' },
  { web: 'https://stand-alone.norvant.example/', baseApi: 'https://stand-alone.norvant.example/norvant/', plantId: '1020' },
  { web: 'https://m-uat-out.norvant.example/', baseApi: acceptance, plantId: '1080' },
  { web: 'https://dd-uat.norvant.example/', baseApi: acceptance, plantId: '1028' },
  { web: 'https://fs.norvant.example/', baseApi: production, plantId: '1040' },
  { web: 'https://d.norvant.example/', baseApi: production, plantId: '1005' },
  { web: 'https://wx-uat.norvant.example/', baseApi: acceptance, plantId: '1033' },
  { web: 'https://m.tarnel.example/', baseApi: production, plantId: '1080' },
  { web: 'https://book.norvant-travel.example/', baseApi: production },
  { web: 'https://m-uat.veldra.example/', baseApi: acceptance, plantId: '1083' },
  { web: 'https://m.veldra.example/', baseApi: production, plantId: '1083' },
  { web: 'https://m.qelvio.example/', baseApi: production, plantId: '1083' },
]

/** A deployment under an address that the table lacks takes the place of the first entry, for every edition. */
const site = deployment.webSiteUrl.replace(/\/$/, '')
const isOwnSite = !EnvironmentTable.some(({ web }) => web.includes(site))
if (isOwnSite) EnvironmentTable[0]!.web = `${site}/`

/** Editions of the app. Compare loosely with the store's `agentPlatId`, see `isEdition`. */
export const agentPlatforms = { korbin: '', tarnel: '1001', mirola: '1002', vaptis: '1003', veldra: '1004', pellix: '1005' }

const embeddedPlatforms = ['1028', '1029', '1033', '1035', '1040']

/** The chosen addresses and ids. An edition with a service of its own starts without a `plantId`. */
export const service = { apiUrl: '', webSiteUrl: '', plantId: '', refId: '' }
const configured = { apiUrl: '', plantId: '', refId: '' }

/** Chooses the environment by the build's web address; an unknown one changes nothing. */
export function getUrlConfig() {
  service.webSiteUrl ||= site || EnvironmentTable[0]!.web.replace(/\/$/, '')
  const found = EnvironmentTable.find(({ web }) => web.includes(service.webSiteUrl))
  if (!found) return
  Object.assign(configured, { apiUrl: found.baseApi, plantId: found.plantId ?? '', refId: found.refId ?? '' })
}

getUrlConfig()
Object.assign(service, configured)

export const configuredIds = (): Readonly<{ plantId: string, refId: string }> => configured

/** The service in use: the edition's own, else the environment's. */
export function currentApi() {
  const own = useCommonStore().enterpriseInfo.apiUrl
  return own ? `${own}/` : configured.apiUrl
}

/** The full address of an endpoint. */
export const getLoadBalancingApiUrl = (module: string, address: string) => `${currentApi()}${module}/${address}`

/** The web address of the current edition. Only a string id selects one: the start request sends the id as a number. */
export function getCurrentWebsiteUrl() {
  const { agentPlatId } = useCommonStore().enterpriseInfo
  if (!isOwnSite && agentPlatId === agentPlatforms.tarnel) return 'https://m.tarnel.example/'
  if (!isOwnSite && agentPlatId === agentPlatforms.veldra) return 'https://m-uat.veldra.example/'
  return EnvironmentTable[0]!.web
}

/** Whether one of the app's web sites lies there. */
export const isWebSite = (origin: string) => EnvironmentTable.some(({ web }) => web.startsWith(`${origin}/`))

/** The host of a web page that belongs neither to this deployment nor to a partner it names; else nothing. */
export function strangerOf(address: string): string {
  const here = globalThis.location?.href ?? service.webSiteUrl
  const { host } = new URL(address, here)
  const known = [here, currentApi(), ...Object.values(deployment), ...EnvironmentTable.flatMap(({ web, baseApi }) => [web, baseApi])]
  return known.some(own => /^https?:\/\/([^/?#]+)/i.exec(String(own))?.[1] === host) ? '' : host
}

/** Whether the app runs inside another platform's app. */
export const isSpecialPlat = () => embeddedPlatforms.includes(configured.plantId)

export const isEdition = (edition: keyof typeof agentPlatforms) => String(useCommonStore().agentPlatId) === agentPlatforms[edition]

/** The first that is not empty. */
export const getHeaderPlatId = <Id>(first: Id, second: Id, third: Id) => first || second || third

/** In whose name calls are made: the edition's own platform, or that of the web address. */
export const platformOf = ({ platId }: Settings) => getHeaderPlatId(platId, configured.plantId, '1020')
