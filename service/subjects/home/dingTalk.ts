import { GetJsApiConfig } from '../../../src/common/endpoints/app/config'
import { SaveExtUserInfos } from '../../../src/common/endpoints/member/profile'
import { answer, ok, okFields, refuse } from '../../machinery/answer'

answer(GetJsApiConfig, ({ WebUrl }) => WebUrl ? okFields({ Result: { ApiId: 20260316 } }) : refuse('缺少页面地址'))

answer(SaveExtUserInfos, ({ AuthorizationCode }, { member }) => {
  if (!AuthorizationCode) return refuse('缺少授权码')
  member.customer.IsHasPhone = true
  return ok()
})
