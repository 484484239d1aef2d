import { untyped } from '../../endpoint'

export const GetQuestionType = untyped('b2b', 'Scheme/GetQuestionType')
export const GetQuestios = untyped('b2b', 'Scheme/GetQuestios')
export const GetQuestionDetail = untyped('b2b', 'Scheme/GetQuestionDetail')
export const AddQuestionIsHelpNum = untyped('b2b', 'Scheme/AddQuestionIsHelpNum')
