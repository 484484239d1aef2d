// DingTalk's own library. A page brings it along: DingTalk's web view has only the ground on which it stands.

import 'dingtalk-jsapi/entry/union.js'
import { close$ } from 'dingtalk-jsapi/api/biz/navigation/close.js'
import { requestAuthCode$ } from 'dingtalk-jsapi/api/runtime/permission/requestAuthCode.js'
import type { DingTalkClient } from './dingTalk'

export const dingTalkClient: DingTalkClient = {
  ready: run => run(),
  runtime: { permission: {
    requestAuthCode: ({ corpId, onSuccess, onFail }) => void requestAuthCode$({ corpId }).then(onSuccess, onFail),
  } },
  biz: { navigation: { close: options => void close$(options).catch(console.warn) } },
}
