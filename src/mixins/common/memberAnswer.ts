import { isKnown, type Question } from '@/common/members/answers'
import { learn } from '@/common/members/asking'
import { shownSettings } from '@/common/settings'
import { answerMixin } from './answer'

/**
 * For a page that decides by an answer about the member, which it reads in the record: asks for it where it isn't there, has the reason
 * drawn while it did not come, and by `demand` lets nobody go on without it.
 */
export const memberAnswer = (question: Question, isWanted = () => true) => answerMixin(
  () => isWanted() && !isKnown(question, shownSettings.value) ? question.field : undefined,
  () => learn(question),
  { neededIf: () => true },
)
