import { type Endpoint, type Envelope, newerModules } from '../../src/common/endpoint'
import type { Member } from '../subjects/members/members'
import { whileRead } from './paging'
import type { World } from './world'

// ---- how a handler ends

/** Success, with the data of the reply. */
export const ok = <Data = undefined>(data?: Data) => ({ data: data as Data })
/** Success of an older call, whose fields are next to `Code` instead of inside `Data`. */
export const okFields = <Fields extends object>(fields: Fields) => ({ fields })
/** A refusal. The app shows the message to the user. */
export const refuse = (message: string, code = '0001') => ({ message, code })

/** What `ok`, `okFields` or `refuse` returns. */
export interface Result {
  data?: unknown
  fields?: object
  message?: string
  code?: string
}

type DataOf<Answer> = Answer extends { Data: infer Data } | { data: infer Data } ? Data : Envelope extends Answer ? undefined : never
type ResultFor<Answer> = { data: DataOf<Answer> } | { fields: Omit<Answer, keyof Envelope> } | ReturnType<typeof refuse>

/** Wraps a result in the reply format of the path's module. A success has a message too, which is for nobody. */
export function inEnvelope(path: string, { code = '0000', message = code === '0000' ? '操作成功' : '', data, fields }: Result) {
  return newerModules.some(module => path.startsWith(`${module}/`))
    ? { code, message, data, ...fields }
    : { Code: code, Msg: message, Data: data, ...fields }
}

// ---- the calls that are answered

interface Call<Caller> {
  world: World
  member: Caller
  /** Identifies one run of the calling app. */
  sessionId: string
}
type Handler<Params, Answer, Caller> = (params: Params, call: Call<Caller>) => ResultFor<Answer>

const handlers = new Map<string, (params: never, call: Call<Member | undefined>) => Result>()

export const withoutDoubleSlashes = (path: string) => path.replace(/\/{2,}/g, '/')

/** Registers the handler of a call that needs no sign-in. */
export function answerEverybody<Params extends object, Answer extends Envelope>(
  { module, address }: Endpoint<Params, Answer>,
  handler: Handler<Params, Answer, Member | undefined>,
) {
  const path = withoutDoubleSlashes(`${module}/${address}`)
  // Only in tests: the development server registers a file's handlers again whenever the file changes.
  if (handlers.has(path) && import.meta.env.MODE === 'test') throw new Error(`Two handlers answer ${path}`)
  handlers.set(path, handler)
}

/** Registers the handler of a call that needs a sign-in. Without one, the call is refused as an ended session. */
export function answer<Params extends object, Answer extends Envelope>(
  endpoint: Endpoint<Params, Answer>,
  handler: Handler<Params, Answer, Member>,
) {
  answerEverybody(endpoint, (params, { member, ...call }) => member ? handler(params, { ...call, member }) : refuse('登录已失效，请重新登录', '8000'))
}

export const answeredPaths = () => [...handlers.keys()].sort()

export function resultOf(path: string, params: object, call: Call<Member | undefined>): Result {
  const handler = handlers.get(path)
  return handler ? whileRead(path, params, call.world, params => handler(params as never, call)) : refuse(`本地服务还没有这个接口：${path}`, '404')
}
