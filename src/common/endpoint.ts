/** What every reply may carry. The older services write `Code`, `Msg` and `Data`, the newer ones `code`, `message` and `data`. */
export interface Envelope {
  Code?: string
  code?: string
  Msg?: string
  message?: string
}

export function GetResultState(reply?: Envelope | null): boolean {
  return reply?.Code === '0000' || reply?.code === '0000'
}

/**
 * What a gateway, a Wi-Fi's login page or a broken service writes is no refusal: it says nothing to the user, and a command may have been
 * carried out all the same. Some write a message and a code too, but none of the service's codes.
 */
export function isAnswer(body: unknown, { status }: Response): boolean {
  const reply = Object(body) as Record<string, unknown>
  return /^\d{4}$/.test(String(reply.Code || reply.code))
    || (status < 500 && ['Msg', 'message', 'Data', 'data'].some(field => filled(reply[field])))
}

/** The code with which a list says that it has no rows, or no further ones. */
export const noRows = '0001'

/** Where nobody has said why. */
export const somethingFailed = '出错了，请稍后再试'

/** What to say of a refusal, which may give no reason. An ended session says enough by itself. */
export function wordOf(reply: Envelope, otherwise = somethingFailed): string {
  const isSessionEnd = ['8000', '8001'].includes(reply.Code || reply.code || '')
  return [reply.Msg, reply.message].find(text => text && /\S/.test(text)) ?? (isSessionEnd ? '' : otherwise)
}

/** A reply of the older services. */
export type Reply<Data = unknown> = Envelope & { Data: Data }
/** A reply of the newer services. */
export type NewReply<Data = unknown> = Envelope & { data: Data }

/** A list that is never empty, so every reply has it. */
export type Filled<Item> = Item[] & Partial<Record<'0', Item>>

const isFilled = (value: unknown): boolean => value && typeof value === 'object' ? Object.values(value).some(isFilled) : !!value

/**
 * What a reply has told, for `filled(one) ?? other`. A service may write each field of a record, and what it lacks as 0, false, an empty
 * text, list or record.
 */
export const filled = <T>(value: T) => isFilled(value) ? value as NonNullable<T> : undefined

/**
 * Whether both name the same record: one call may write its id as a number, another one or an address as a text. What has no record yet
 * may have the id 0.
 */
export const isSameId = (one?: number | string | null, other?: number | string | null) =>
  one === other || (Number(one) !== 0 && String(one) === String(other))

/** A list that may be empty, and yet is declared as if it were always there. */
type Promised<T> = undefined extends T ? never : null extends T ? never
: T extends readonly unknown[] ? '0' extends keyof T ? never : T : never

/** What a reply's type has to agree with. Services write an empty list as null or leave it out, so none may be promised. */
export type Sent<T> = {
  [Key in keyof T]: unknown extends T[Key] ? T[Key]
    : [Promised<T[Key]>] extends [never] ? Sent<T[Key]> : 'an empty list may be missing: declare it with "?"'
}

/** The parameters of a call that takes none. */
export type NoParams = Record<string, never>

/** The fields of a call that the service has and no page makes. Its first caller tells them, and gives it an answer on the desk. */
export type Untold = Record<string, unknown>
export type UntoldReply = Envelope & Untold

export type Method = 'GET' | 'POST' | 'get' | 'post'

export interface Address {
  module: string
  /** The rest of the path, exactly as the service expects it. */
  address: string
  method?: Method
}

/** A call of the travel service, with the types of what it takes and answers. */
export interface Endpoint<Params extends object = object, Answer extends Envelope = Envelope> extends Address {
  /** It changes data, so a newer request never aborts it. */
  isCommand?: boolean
  /** What the pages show stays true. */
  isErrand?: boolean
  /** Lists of orders load again once it was carried out, or may have been. */
  changesOrders?: boolean
  /** Only for the compiler. */
  readonly types?: (params: Params) => Answer
}

/** These modules write the newer reply. The travel service on the desk goes by this list; the app by each endpoint's type. */
export const newerModules = [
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
] as const

/** The module's name, but only once both types are given. One whose reply is newer must be in the list. */
type ModuleName<Answer> = [Answer] extends [never]
  ? 'give both types: <Params, Answer>'
  : Answer extends { data: unknown } ? typeof newerModules[number] : string

/**
 * A call that only reads.
 * @__NO_SIDE_EFFECTS__
 */
export function query<Params extends object = never, Answer extends Envelope & Sent<Answer> = never>(
  module: ModuleName<Answer>,
  address: string,
  method?: Method,
): NoInfer<Endpoint<Params, Answer>> {
  return { module, address, method }
}

/**
 * A call that changes something.
 * @__NO_SIDE_EFFECTS__
 */
export function command<Params extends object = never, Answer extends Envelope & Sent<Answer> = never>(
  module: ModuleName<Answer>,
  address: string,
  method?: Method,
): NoInfer<Endpoint<Params, Answer>> {
  return { module, address, method, isCommand: true }
}

/**
 * A command that changes nothing that a page shows: a log, a check, a code by SMS.
 * @__NO_SIDE_EFFECTS__
 */
export function errand<Params extends object = never, Answer extends Envelope & Sent<Answer> = never>(
  module: ModuleName<Answer>,
  address: string,
  method?: Method,
): NoInfer<Endpoint<Params, Answer>> {
  return { module, address, method, isCommand: true, isErrand: true }
}

/**
 * A command that makes, changes, cancels, pays or decides an order or a bill.
 * @__NO_SIDE_EFFECTS__
 */
export function orderCommand<Params extends object = never, Answer extends Envelope & Sent<Answer> = never>(
  module: ModuleName<Answer>,
  address: string,
  method?: Method,
): NoInfer<Endpoint<Params, Answer>> {
  return { module, address, method, isCommand: true, changesOrders: true }
}
