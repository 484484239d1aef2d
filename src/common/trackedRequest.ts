import type { Envelope } from './endpoint'
import { $request } from './request'
import { $Sensors } from './sensors'

/** `$request`; the analytics hear under the label how long it took. */
export async function trackedRequest<Params extends object, Answer extends Envelope>(label: string, options: Parameters<typeof $request<Params, Answer>>[0]) {
  const track = $Sensors.requestTrackCurry()
  const reply = await $request(options)
  track(label, options.apiName)
  return reply
}
