import { reactive, ref } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { withQuery } from '@/kit/query'
import { pageTimers } from '@/kit/timers'
import type { RailLogin, RailLoginReply } from '@/common/endpoints/train/account12306'
import { GetSettings } from '@/common/settings'
import { bookedTrain } from '@/mixins/train/handOver'
import type { FromFacePage, ToFacePage } from '@/mixins/train/rail/faceMessages'
import { passwordForFaceCheck } from '@/mixins/train/rail/password'
import { replyTo, sendSignIn, settleSignIn, type Trail } from '@/mixins/train/rail/signIn'
import { faceCaptureMixin } from './faceCapture'

export const faceWebPage = './hybrid/html/face_id.html'

/** Nothing after a reload: the password is gone then. */
function loginOf(loginParams = ''): RailLogin | undefined {
  const AccountPwd = passwordForFaceCheck.take()
  try {
    const { MemberId, Token, ...login } = JSON.parse(loginParams)
    return AccountPwd === undefined ? undefined : { ...login, AccountPwd }
  }
  catch {
    return undefined
  }
}

/** On iOS the page takes and sends the photo; elsewhere a web page does, and reports the reply. */
export function FaceIDPage() {
  const { query } = usePage()
  const timers = pageTimers()
  const login = loginOf(query.loginParams)
  const { source = '' } = query
  const place = { source, bookType: Number(query.bookType) || 0, ispoint: Number(query.ispoint) || 0, delta: Number(query.delta) || 1 }
  const trail: Trail = { step: 'face', ...place, ticket: bookedTrain.take() }
  /** 0 under way, 1 recognised, 2 failed */
  const resultType = ref<0 | 1 | 2>(0)

  function conclude(reply: RailLoginReply = {}) {
    if (resultType.value) return
    const { outcome, go } = settleSignIn(reply, login!, trail)
    resultType.value = outcome === 'signedIn' ? 1 : 2
    timers.after(2000, outcome === 'signedIn' ? go : () => navigateBack())
  }

  const sendPhoto = async (FacePicture: string) => conclude(await sendSignIn({ ...login!, FacePicture }).catch(() => undefined))
  const camera = login && phone.system === 'iOS' ? faceCaptureMixin(sendPhoto) : undefined

  function webAddress({ AccountPwd, ...shown }: RailLogin) {
    const { platId, Version } = GetSettings()
    const loginParams = JSON.stringify({ ...shown, PlatId: platId || '1020', Version: Version || '7.00.5' })
    return withQuery(faceWebPage, { loginParams, ...place })
  }

  function hear(data: unknown, answer: (message: ToFacePage) => void) {
    const message = data as FromFacePage | undefined
    if (message?.action === 'faceReady') answer({ action: 'railPassword', AccountPwd: login!.AccountPwd })
    if (message?.action !== 'faceReplied') return
    if (message.reply) conclude(message.reply)
    else void replyTo(login!).then(conclude, () => conclude())
  }

  return reactive({ camera, src: login && !camera ? webAddress(login) : '', resultType, hear })
}
