import type { RailLoginReply } from '@/common/endpoints/train/account12306'

/** What the face check's web page tells the app. Without a `reply` none came, which counts as a refusal. */
export type FromFacePage = { action: 'faceReady' } | { action: 'faceReplied', reply?: RailLoginReply }

/** The answer to "faceReady". */
export interface ToFacePage {
  action: 'railPassword'
  AccountPwd: string
}
