import type { Endpoint, Envelope } from '../src/common/endpoint'
import type { Member, World } from './world'

/** These answer `code`, `message` and `data`; the older modules `Code`, `Msg` and `Data`. */
const newerModules = [
  'bonusPoints',
  'buiness-middle',
  'finance-asset',
  'flight-supplier',
  'hotel-abroad-front',
  'hotel-front-api',
  'norvant-m-api',
  'platform',
  'saas/budget',
  'scgy',
  'travelsubsidy',
  'tripay',
  'waimai',
]

// ---- how a handler ends

/** Success, with the data of the reply. */
export const ok = <Data = undefined>(data?: Data) => ({ data: data as Data })
/** Success of the older calls whose results stand beside the code, without `Data`. */
export const okFields = <Fields extends object>(fields: Fields) => ({ fields })
/** The message is what the user reads. */
export const refuse = (message: string, code = '0001') => ({ message, code })

/** Any of the three. */
export interface Result {
  data?: unknown
  fields?: object
  message?: string
  code?: string
}

type DataOf<Answer> = Answer extends { Data: infer Data } | { data: infer Data } ? Data : Envelope extends Answer ? undefined : never
type ResultFor<Answer> = { data: DataOf<Answer> } | { fields: Omit<Answer, keyof Envelope> } | ReturnType<typeof refuse>

/** What the module makes of a result. */
export function inEnvelope(path: string, { code = '0000', message = '', data, fields }: Result) {
  return newerModules.some(module => path.startsWith(`${module}/`))
    ? { code, message, data, ...fields }
    : { Code: code, Msg: message, Data: data, ...fields }
}

// ---- the calls that are answered

interface Call<Caller> {
  world: World
  member: Caller
  /** Names the run of the app that calls. */
  sessionId: string
}
type Handler<Params, Answer, Caller> = (params: Params, call: Call<Caller>) => ResultFor<Answer>

const handlers = new Map<string, (params: never, call: Call<Member | undefined>) => Result>()

export const withoutDoubleSlashes = (path: string) => path.replace(/\/{2,}/g, '/')

/** Answers a call of everybody, signed in or not. */
export function answerEverybody<Params extends object, Answer extends Envelope>(
  { module, address }: Endpoint<Params, Answer>,
  handler: Handler<Params, Answer, Member | undefined>,
) {
  const path = withoutDoubleSlashes(`${module}/${address}`)
  // A development server answers anew whenever a file changes.
  if (handlers.has(path) && import.meta.env.MODE === 'test') throw new Error(`Two handlers answer ${path}`)
  handlers.set(path, handler)
}

/** Answers a call of signed-in members. Anybody else hears that his session has ended. */
export function answer<Params extends object, Answer extends Envelope>(endpoint: Endpoint<Params, Answer>, handler: Handler<Params, Answer, Member>) {
  answerEverybody(endpoint, (params, { member, ...call }) => member ? handler(params, { ...call, member }) : refuse('登录已失效，请重新登录', '8000'))
}

export const answeredPaths = () => [...handlers.keys()].sort()

export function resultOf(path: string, params: object, call: Call<Member | undefined>): Result {
  const handler = handlers.get(path)
  return handler ? handler(params as never, call) : refuse(`本地服务还没有这个接口：${path}`, '404')
}
