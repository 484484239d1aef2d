import { reactive, toRefs } from 'vue'
import { navigateTo, onBarButtonTap, onLoad } from '@/kit/page'
import { callPhone, SetTitleColor } from '@/common/app'
import { GetServerPhone } from '@/common/endpoints/app/config'
import { GetQuestionType, type QuestionEntry, type QuestionType } from '@/common/endpoints/feedback/questions'
import { $request } from '@/common/request'
import { askQuestions } from '@/mixins/help/questions'
import { sideBySide } from '@/mixins/help/sideBySide'

export function CustomerServicePage() {
  const state = reactive({ types: [] as QuestionType[], questions: [] as QuestionEntry[] })
  let servicePhone: string | undefined

  onLoad(() => {
    SetTitleColor(1)
    return sideBySide(
      $request({ apiName: GetQuestionType }).then(reply => (state.types = reply.QuestionTypes ?? [])),
      askQuestions().then(questions => (state.questions = questions)),
      $request({ apiName: GetServerPhone }).then(reply => (servicePhone = reply.ServerPhone)),
    )
  })
  onBarButtonTap(() => servicePhone && callPhone(servicePhone))

  const openType = ({ TypeId, TypeName }: QuestionType) => navigateTo('/pages/my/questionList/questionList', { TypeId, title: TypeName })

  return reactive({ ...toRefs(state), openType })
}
