import { agrees, inform } from '@/common/feedback'
import { refusalText } from '@/common/refusals'

export const deleteQuestion = '确定删除该费用吗？被删除的费用将无法找回。'

export const isConfirmed = async (question: string) => await agrees(question, '确认')

/** Settles when the user has read it. */
export const tell = (text = '') => inform(text)

/** A refusal that the user has to read, instead of a toast. */
export async function explainRefusal(error: unknown) {
  if (error !== undefined) await tell(refusalText(error))
}
