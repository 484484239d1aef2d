import { GetJsApiConfig } from '../../../src/common/endpoints/app/config'
import { answer, okFields, refuse } from '../../machinery/answer'

answer(GetJsApiConfig, ({ WebUrl }) => WebUrl ? okFields({ Result: { ApiId: 20260316 } }) : refuse('缺少页面地址'))
