import { withPairs } from './query'

export interface HttpRequest {
  url: string
  method: 'GET' | 'POST'
  headers?: Record<string, string>
  /** Sent as JSON with POST, in the address with GET. */
  data?: Record<string, unknown>
  /** Sent instead: a form, with its files if it has any. */
  form?: FormData | URLSearchParams
  /** ms */
  timeout?: number
  /** Any other body counts as no reply. */
  isAnswer?(body: unknown, response: Response): boolean
}

/** The `fetch` in use: the network's, or in tests that of the in-process service. */
export const carrier = { fetch: (input: string, init?: RequestInit): Promise<Response> => fetch(input, init) }

/** The native shell sends the requests and ignores abort signals; this makes its `fetch` obey them. */
export const abortable = (send: typeof carrier.fetch): typeof carrier.fetch => (address, init) => new Promise((resolve, reject) => {
  init?.signal?.addEventListener('abort', () => reject(init.signal!.reason))
  send(address, init).then(resolve, reject)
})

/** They run before each reply, or its absence, reaches whoever has asked. */
export const beforeReplies = new Set<() => void>()

/** Before a reload, the browser ends a page's requests: what that would change there must not be what is kept of it. */
let leaving: Promise<void> | undefined
globalThis.addEventListener?.('beforeunload', () => void (leaving = new Promise(resolve => setTimeout(resolve, 2000))))

export interface RunningRequest {
  /** The body of any reply, whatever its HTTP status: parsed JSON without nulls, else text. Rejects when no reply comes. */
  reply: Promise<unknown>
  abort(): void
}

/** What begins so is the app's own note on a record. */
const withoutOwn = (field: string, value: unknown) => field.startsWith('_') ? undefined : value

export function sendHttp({ url, method, headers, data = {}, form, timeout = 120_000, isAnswer }: HttpRequest): RunningRequest {
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), timeout)
  async function send() {
    try {
      const response = await carrier.fetch(method === 'GET' ? withPairs(url, asText(data)) : url, {
        method,
        headers,
        body: method === 'GET' ? undefined : form ?? JSON.stringify(data, withoutOwn),
        signal: controller.signal,
        // A gateway that lets browsers keep replies would hide what has changed since, and swallow the commands that are sent by GET.
        cache: 'no-store',
      })
      const body = parse(await response.text())
      if (isAnswer?.(body, response) === false) throw new Error(`No answer, but HTTP ${response.status}`)
      return body
    }
    catch (error) {
      await leaving
      throw error
    }
    finally {
      clearTimeout(timer)
      for (const run of beforeReplies) run()
    }
  }
  return { reply: send(), abort: () => controller.abort() }
}

function parse(text: string): unknown {
  try {
    return tidied(JSON.parse(text))
  }
  catch {
    return text
  }
}

/** What has no record yet has the id 0, also where a call writes ids as texts. */
const isNoRecord = (field: string, value: unknown) => value === '0' && /^id$|I[dD]$/.test(field)

/** Some services leave out what they lack, others write null. Here both are undefined, for which defaults stand in. */
function tidied(value: unknown) {
  if (typeof value !== 'object') return value
  // A missing one among records would leave the page blank. Texts and numbers have their places.
  const isOfRecords = Array.isArray(value) && value.every(entry => typeof entry === 'object')
  const record = (isOfRecords ? value.filter(entry => entry !== null) : value) as Record<string, unknown>
  for (const key in record) {
    const entry = record[key]
    record[key] = entry === null ? undefined : isNoRecord(key, entry) ? 0 : tidied(entry)
  }
  return record
}

/** Records and lists travel in an address as JSON. */
function asText(data: Record<string, unknown>) {
  return Object.entries(data)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]): [string, unknown] => [key, typeof value === 'object' ? JSON.stringify(value) : value])
}
