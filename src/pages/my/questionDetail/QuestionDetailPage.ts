import { reactive, ref } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { SetTitleColor } from '@/common/app'
import { AddQuestionIsHelpNum, GetQuestionDetail } from '@/common/endpoints/feedback/questions'
import { Loading, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { loadingMixin, openingMixin } from '@/mixins/common/pageRequests'

export function QuestionDetailPage() {
  const { QuestionId } = usePage().query
  onLoad(() => SetTitleColor(1))
  const opening = openingMixin(() => $request({ apiName: GetQuestionDetail, params: { QuestionId } }))
  const { hideLoading } = loadingMixin()
  /** Undefined until the member has voted. */
  const isHelpful = ref<boolean>()

  async function vote(helps: boolean) {
    isHelpful.value = helps
    Loading()
    await $request({ apiName: AddQuestionIsHelpNum, params: helps ? { QuestionId, Useful: 1 } : { QuestionId, Useless: 0 } })
    hideLoading()
    Toast('感谢您的反馈')
  }

  return reactive({ ...opening, isHelpful, vote })
}
