import { draft } from '@/kit/draft'
import { isSameId } from '@/common/endpoint'
import { GetSettings } from '@/common/settings'

/**
 * A `draft` of what a reply would overwrite: it waits, also over a further reload, until that reply has come and takes it.
 * A home may have gone over to another enterprise by then, which gets nothing.
 */
export function lateDraft<Draft extends object | string>(name: string, read: () => Draft | undefined) {
  function entered() {
    const value = read()
    return value === undefined ? undefined : { value, enterpriseId: GetSettings().EnterpriseId }
  }
  let kept: ReturnType<typeof entered> = draft(name, () => kept ?? entered())()
  return () => {
    const taken = kept
    kept = undefined
    return isSameId(taken?.enterpriseId, GetSettings().EnterpriseId) ? taken?.value : undefined
  }
}
