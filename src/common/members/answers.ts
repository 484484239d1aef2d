import { currentPage } from '@/kit/page'
import { GetSettings, type Settings } from '../settings'

// What the service says about the member, his enterprise and its switches. Before it has, an absent answer is no "no": what leads
// somewhere, refuses or leaves out reads it by `whenKnown` or `learn`.

/** Asks anew and writes the answer into the settings record. Tells whether there was one. */
export interface Question {
  (): Promise<boolean>
  /** Absent from the record until there was an answer. */
  field: keyof Settings
}

/** By field. */
export const underWay: Partial<Record<string, { member?: string, answer: Promise<unknown> }>> = {}

/** `send` rejects when it is refused. */
export function question(field: keyof Settings, send: () => Promise<unknown>): Question {
  const ask = () => {
    const run = underWay[field] = { member: GetSettings().MemberInfo?.MemberId, answer: send() }
    const end = (isKnown: boolean) => {
      if (underWay[field] === run) delete underWay[field]
      return isKnown
    }
    return run.answer.then(() => end(true), () => end(false))
  }
  return Object.assign(ask, { field })
}

/** Nothing is to be known of a user who is not signed in. */
export const isKnown = ({ field }: Question, settings = GetSettings()) => !settings.isLogin || settings[field] !== undefined

// Seldom needed, and fetched ahead while the user reads his home.
const asking = () => import('./asking')

/** The settings record with this answer. Rejects as `$request` does. */
export const learn = async (ask: Question) => isKnown(ask) ? GetSettings() : (await asking()).learn(ask)

/** The same where the record can go without: a refusal is an answer, but a lost reply is none. */
export const learnUnlessRefused = (ask: Question) => learn(ask).catch(refusal => refusal ? GetSettings() : Promise.reject(refusal))

/**
 * Goes on after a tap: at once, or when the answer is there. The user reads why it isn't, and may tap again. What would be a refusal
 * is no answer `isEnough`: the record may hold that of another day. Without one that is `isOptional` he may go on.
 */
export function whenKnown<Result>(
  ask: Question,
  go: (settings: Settings) => Result,
  isEnough: (settings: Settings) => unknown = () => true,
  isOptional = false,
): Result | Promise<Result | void> {
  const settings = GetSettings()
  if (!settings.isLogin || (isKnown(ask) && isEnough(settings))) return go(settings)
  const opener = currentPage()
  return asking().then(({ askAndGo }) => askAndGo(ask, go, opener, isOptional))
}

/** Goes on with the answers, or without them when the user wants to. */
export const untilKnown = async (questions: Question[]) =>
  questions.every(question => isKnown(question)) || (await asking()).untilKnown(questions)
