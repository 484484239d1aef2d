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

/** Raises a refusal as an uncaught error, which such a service listens for. The page goes on. */
export function reportRefusal({ Code, Msg }: Envelope) {
  if (isReporting && Code && Code !== '0000') reportError(new Error(`API request failed, code: ${Code}, message: ${Msg}`))
}
