import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { openingMixin } from '@/mixins/common/pageRequests'
import { askQuestions } from '@/mixins/help/questions'

export function QuestionListPage() {
  const page = usePage()
  page.title = page.query.title || page.title
  return reactive(openingMixin(() => askQuestions(page.query.TypeId)))
}
