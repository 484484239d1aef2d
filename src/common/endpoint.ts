/** What every reply may carry. The older services write `Code`, `Msg` and `Data`, the newer ones `code`, `message` and `data`. */
export interface Envelope {
  Code?: string
  code?: string
  Msg?: string
  message?: string
}

/** A reply of the older services. */
export type Reply<Data = unknown> = Envelope & { Data: Data }
/** A reply of the newer services. */
export type NewReply<Data = unknown> = Envelope & { data: Data }

export type Method = 'GET' | 'POST' | 'get' | 'post'

/** A call of the travel service, with the types of what it takes and answers. */
export interface Endpoint<Params extends object = object, Answer extends Envelope = Envelope> {
  module: string
  /** The rest of the path, exactly as the service expects it. */
  address: string
  method?: Method
  /** Only for the compiler. */
  readonly types?: (params: Params) => Answer
}

export function endpoint<Params extends object = object, Answer extends Envelope = Reply>(module: string, address: string, method?: Method): Endpoint<Params, Answer> {
  return method ? { module, address, method } : { module, address }
}
