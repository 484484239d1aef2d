import { onErrorCaptured } from 'vue'
import { isMissingFile } from '@/kit/web/newVersion'

/** What a tap shows is fetched then. If it does not come, `close` puts things back, so that the next tap asks for it again. */
export const onMissingPart = (close: () => unknown) => onErrorCaptured((error) => {
  if (!isMissingFile(error)) return
  close()
  return false
})
