import { draft } from '@/kit/draft'

/** A `draft` of what a reply would overwrite: it waits, also over a further reload, until that reply has come and takes it. */
export function lateDraft<Draft>(name: string, read: () => Draft | undefined) {
  let kept: Draft | undefined = draft(name, () => kept ?? read())()
  return () => {
    const taken = kept
    kept = undefined
    return taken
  }
}
