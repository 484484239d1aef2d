import { carrier } from '@/kit/http'
import { deployment } from '@/common/deployment'
import type { Envelope } from '@/common/endpoint'

let isReporting = false

/** Loads the service that collects the page's errors, if the deployment has one. */
export function startErrorReports() {
  const src = deployment.errorReportLoaderUrl
  if (!src) return
  document.head.append(Object.assign(document.createElement('script'), { src, crossOrigin: 'anonymous' }))
  isReporting = true
}

/** Raises an uncaught error, which such a service listens for. The page goes on. */
function report(message: string, status: number) {
  if (isReporting) reportError(Object.assign(new Error(message), { status }))
}

/** Reports what a gateway answers in the service's place. */
export function reportHttpErrors() {
  const send = carrier.fetch
  carrier.fetch = async (...request) => {
    const response = await send(...request)
    if (!response.ok) report(`HTTP ${response.status} error`, response.status)
    return response
  }
}

export function reportRefusal({ Code, Msg }: Envelope) {
  if (Code && Code !== '0000') report(`API request failed, code: ${Code}, message: ${Msg}`, 200)
}
