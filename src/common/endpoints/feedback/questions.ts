/*
 * Declares the calls of a question list: a type's id leads to its questions, a question's id to
 * its answer, which can then be marked useful or useless.
 */
import { type Envelope, errand, type NoParams, query } from '../../endpoint'

export interface QuestionType {
  TypeId: number
  TypeName: string
}

export interface QuestionEntry {
  QuestionId: number
  QuestionName: string
}

export const GetQuestionType = query<NoParams, Envelope & { QuestionTypes?: QuestionType[] }>('b2b', 'Scheme/GetQuestionType')
/** Without a type, the common questions. */
export const GetQuestios = query<{ TypeId?: string }, Envelope & { Questions?: QuestionEntry[] }>('b2b', 'Scheme/GetQuestios')
/**
 * `QuestionId` is sent as text, though `QuestionEntry` holds it as a number.
 */
export const GetQuestionDetail = query<
  { QuestionId?: string },
  Envelope & { Question: string, Answer: string }
>('b2b', 'Scheme/GetQuestionDetail')
/**
 * The key carries the vote, so `Useless: 0` must not be dropped as an empty value.
 */
export const AddQuestionIsHelpNum = errand<
  { QuestionId?: string } & ({ Useful: 1 } | { Useless: 0 }),
  Envelope
>('b2b', 'Scheme/AddQuestionIsHelpNum')
