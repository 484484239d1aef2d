import { sendHttp } from '@/kit/http'
import { deployment } from '@/common/deployment'
import { type Address, type Endpoint, type Envelope, isAnswer } from '@/common/endpoint'
import { GetSettings, isBusinessBooking, isTabOver, type Member, SetSettings, type Settings } from '@/common/settings'
import { askHost } from './bridge'
import { reportRefusal } from './errorReports'
import { getQueryString, recordIn } from './query'
import { closeWaiting, loading, toastIt } from './widgets'

type Fields = Record<string, unknown>

export const isApp = () => getQueryString('isApp') === '1'

/** The app's own record, read afresh. Older editions keep it inside `data`. */
export function getSettings(): Settings {
  const stored: Settings & { data?: Settings } = GetSettings()
  return stored.data || stored
}

/** Changes some fields of the record as it stands now. */
export const setSettings = (change: Partial<Settings>) => SetSettings({ ...getSettings(), ...change })

/** The app's page around this one may work for somebody who is not signed in. */
function lender(isCommand?: boolean): Member | undefined {
  try {
    return (parent as { lenderOf?: typeof lender }).lenderOf?.(isCommand)
  }
  catch {
    // Another site stands around this page, or there is no browser.
  }
}

function InitRequestParam({ MemberInfo, platId, Version }: Settings) {
  const MemberId = MemberInfo?.MemberId || recordIn<Settings>(getQueryString('iframeStorage')).MemberInfo?.MemberId
  return {
    ...MemberId && { MemberId },
    ...MemberInfo?.Token && { Token: MemberInfo.Token },
    EnterpriseId: '',
    MemberMac: '',
    PhoneType: '',
    PlatId: platId || '1020',
    Version: Version || '8.00.00',
  }
}

/** These calls name their member themselves. */
const isWithoutIdentity = ({ module, address }: Address) =>
  address.endsWith('GetOutCustomerOrderInfo') || (module === 'norvant-m-api' && !address.startsWith('frequently'))

function addressOf({ module, address }: Address, { currentApi, wmApiUrl, commonApiUrl }: Settings, ikey: string) {
  const own = module === 'waimai' ? wmApiUrl : module === 'common' && ikey ? commonApiUrl : ''
  return (own || `${currentApi || deployment.apiUrl}${module}/`) + address
}

/** Nested as `name[member]`, `name[]` and `name[index][member]`. */
function formPairs(name: string, value: unknown): [string, string][] {
  if (!value || typeof value !== 'object') return value === undefined ? [] : [[name, String(value ?? '')]]
  return Object.entries(value).flatMap(([key, inner]) =>
    formPairs(`${name}[${Array.isArray(value) && typeof inner !== 'object' ? '' : key}]`, inner))
}
export const asForm = (body: Fields) => new URLSearchParams(Object.entries(body).flatMap(([name, value]) => formPairs(name, value)))

/** One flat record, whose names tell the way: `a.b`, `c[0].d`. What is no text, number or flag is left out. */
export function SerializeJson(value: unknown, name = ''): Record<string, string | number | boolean> {
  if (typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean') return { [name]: value }
  if (Array.isArray(value)) return Object.assign({}, ...value.map((item, index) => SerializeJson(item, `${name}[${index}]`)))
  if (Object.prototype.toString.call(value) !== '[object Object]') return {}
  return Object.assign({}, ...Object.entries(value!).map(([key, inner]) => SerializeJson(inner, name ? `${name}.${key}` : key)))
}

const modulesWithForms = ['hotel', 'car']

interface PostOptions {
  contentType?: 'json'
  /** A missing reply is left to the caller. */
  isSilent?: boolean
}

/** Gives every reply. When none comes it closes the overlay, tells the user and gives nothing. It never gives up a call for a newer one. */
export async function Post<Params extends object, Answer extends Envelope>(
  endpoint: Endpoint<Params, Answer>,
  params: Params,
  { contentType, isSilent }: PostOptions = {},
): Promise<Answer | undefined> {
  if (isTabOver()) return new Promise(() => {})
  const stored = getSettings()
  const settings = { ...stored, MemberInfo: lender(endpoint.isCommand) ?? stored.MemberInfo }
  const ikey = settings.EnterpriseKey === 'default' ? '' : settings.EnterpriseKey ?? ''
  const body: Fields = { ...params, RefId: settings.RefId || 0, ...!isWithoutIdentity(endpoint) && InitRequestParam(settings), ikey }
  if (body.IsTravelBussiness !== 0 && body.IsTravelBussiness !== 1) body.IsTravelBussiness = Number(isBusinessBooking(settings))
  const isForm = !contentType && modulesWithForms.includes(endpoint.module)
  const { MemberId = settings.MemberInfo?.MemberId, Token = settings.MemberInfo?.Token } = body

  const reply = await sendHttp({
    url: addressOf(endpoint, settings, ikey),
    method: 'POST',
    headers: {
      'Content-Type': isForm ? 'application/x-www-form-urlencoded; charset=UTF-8' : 'application/json; charset=utf-8',
      'ikey': ikey,
      'PlatId': String(body.PlatId ?? settings.platId ?? ''),
      'RefId': settings.RefId ?? '',
      'MemberId': String(MemberId ?? ''),
      'Token': String(Token ?? ''),
    },
    data: body,
    form: isForm ? asForm(body) : undefined,
    timeout: 60_000,
    isAnswer,
  }).reply.catch(() => undefined) as Answer | undefined
  closeWaiting()

  if (reply) {
    reportRefusal(reply)
    return reply
  }
  if (isSilent) return
  loading.close()
  toastIt('网络异常，请检查网络')
}

/** Whether the call has succeeded. An ended session leads to the login page. */
export function GetResultState(reply?: Envelope): boolean {
  if (reply?.Code === '8000' || reply?.Code === '8001') askHost('endSession').catch(() => {})
  return reply?.Code === '0000' || reply?.code === '0000'
}
