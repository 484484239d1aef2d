import { reactive, shallowRef, toRefs } from 'vue'
import { type RailLogin, Train12306TravelerLogin } from '@/common/endpoints/train/account12306'
import type { FromFacePage, ToFacePage } from '@/mixins/train/rail/faceMessages'
import { Post } from '../app'
import { leave } from '../bridge'
import { getQueryString, recordIn } from '../query'
import { alertDialog, tellRefusal } from '../widgets'
import { closeCamera, openCamera, snapshot } from './camera'

const tellHost = (message: FromFacePage) => parent.postMessage(message, location.origin)

/** The password never stands in an address; the app hands it over when asked. */
const askPassword = () => new Promise<string | undefined>((resolve) => {
  addEventListener('message', ({ source, origin, data }: MessageEvent<ToFacePage | undefined>) => {
    if (source === parent && origin === location.origin && data?.action === 'railPassword') resolve(data.AccountPwd)
  })
  tellHost({ action: 'faceReady' })
  setTimeout(() => resolve(undefined), 5000)
})

/** Takes a photo and repeats the rail sign-in with it. The app records the outcome and leads on. */
export function FaceCheckPage(side: number) {
  const stream = shallowRef<MediaStream>()
  const state = reactive({
    step: 'waiting' as 'waiting' | 'ready' | 'sending' | 'done',
    /** 0 under way, 1 recognised, 2 failed */
    resultType: 0,
    photo: '',
  })
  let AccountPwd: string | undefined

  const giveUp = (reason: string) => alertDialog('温馨提示', reason).then(leave)

  async function start() {
    AccountPwd = await askPassword()
    if (AccountPwd === undefined) return giveUp('登录信息已失效，请返回重新登录12306账号')
    stream.value = await openCamera(side).catch(() => undefined)
    if (!stream.value) return giveUp('抱歉，您的摄像头开启失败')
  }

  /** The camera's first picture may come long after its stream. */
  const onPicture = () => void setTimeout(() => (state.step = 'ready'), 300)

  async function capture(video: HTMLVideoElement) {
    if (state.step !== 'ready') return
    Object.assign(state, { step: 'sending', photo: snapshot(video, side) })
    const FacePicture = snapshot(video, Math.floor(side / 3)).split(',')[1]
    closeCamera(stream.value!)

    const login = recordIn<RailLogin>(getQueryString('loginParams')) as RailLogin
    const reply = await Post(Train12306TravelerLogin, { IsPwdChange: false, ...login, AccountPwd: AccountPwd!, FacePicture })
    const isSignedIn = reply?.Code === '0000' && Number(reply.IsLogin) === 1
    Object.assign(state, { step: 'done', resultType: isSignedIn ? 1 : 2 })
    if (!isSignedIn) tellRefusal(reply)
    tellHost({ action: 'faceReplied', reply })
  }

  return reactive({ ...toRefs(state), stream, start, onPicture, capture })
}
