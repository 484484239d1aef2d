import type { Envelope } from '../endpoint'
import { $request } from '../request'
import { $Sensors } from './sensors'

/** `$request` that reports its duration to the analytics under the label, refused replies included. No label, no report. */
export async function trackedRequest<Params extends object, Answer extends Envelope>(
  label: string | undefined,
  options: Parameters<typeof $request<Params, Answer>>[0],
) {
  if (!label) return $request(options)
  const track = $Sensors.requestTrackCurry()
  try {
    const reply = await $request(options)
    track(label, options.apiName)
    return reply
  }
  catch (refusal) {
    if (refusal) track(label, options.apiName)
    throw refusal
  }
}
