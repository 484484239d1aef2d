import { reactive, ref } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, usePage } from '@/kit/page'
import { SetTitleColor } from '@/common/app'
import { AddQuestionIsHelpNum, GetQuestionDetail } from '@/common/endpoints/feedback/questions'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'

export function QuestionDetailPage() {
  const { QuestionId } = usePage().query
  onLoad(() => SetTitleColor(1))
  const opening = openingMixin(() => $request({ apiName: GetQuestionDetail, params: { QuestionId } }))
  /** Undefined until the member has voted. */
  const isHelpful = ref<boolean>()

  async function vote(helps: boolean) {
    isHelpful.value = helps
    const vote = helps ? { Useful: 1 } as const : { Useless: 0 } as const
    await covering(() => $request({ apiName: AddQuestionIsHelpNum, params: { QuestionId, ...vote } }))
    Toast('感谢您的反馈')
  }

  return reactive({ ...opening, isHelpful, vote })
}
