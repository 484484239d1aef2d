import { GetQuestios } from '@/common/endpoints/feedback/questions'
import { $request } from '@/common/request'

/** Of one type, else the common ones. Two pages may ask at once. */
export async function askQuestions(TypeId?: string) {
  const { Questions } = await $request({ apiName: GetQuestios, params: { TypeId }, config: { notNeedAbort: true } })
  return Questions ?? []
}
