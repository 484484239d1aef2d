import { goWith } from '@/kit/cover'
import { currentPage } from '@/kit/page'
import { agrees } from '../feedback'
import { failureText } from '../refusals'
import { GetSettings, type Settings } from '../settings'
import { isKnown, type Question, underWay } from './answers'

/** How long, in ms, the user waits before he is told that no answer has come. */
const patience = 10_000

/** Whoever needs an answer that is under way waits for that one. */
async function learnOne(ask: Question): Promise<void> {
  const signedIn = () => GetSettings().MemberInfo?.MemberId
  const member = signedIn()
  if (underWay[ask.field]?.member !== member) void ask()
  const { answer } = underWay[ask.field]!
  try {
    await Promise.race([answer, new Promise((_, reject) => setTimeout(reject, patience, null))])
  }
  catch (error) {
    // He may have changed his enterprise meanwhile, of which nothing is known yet.
    if (!signedIn() || signedIn() === member) throw error
    await learnOne(ask)
  }
  finally {
    delete underWay[ask.field]
  }
}

/** The settings record with this answer. Rejects as `$request` does. */
export async function learn(ask: Question): Promise<Settings> {
  if (!isKnown(ask)) await learnOne(ask)
  return GetSettings()
}

/** For whom the known answer is too old, and one that is under way may be. Rejects as `$request` does. */
export function learnAnew(ask: Question) {
  void ask()
  return learnOne(ask)
}

export const askAndGo = <Result>(ask: Question, go: (settings: Settings) => Result, opener = currentPage(), isOptional = false) =>
  goWith(() => isOptional ? untilKnown([ask]) : learnOne(ask), () => go(GetSettings()), opener)

/** Goes on with the answers: the user may ask again as often as he likes, or go on without them where he has nowhere else to go. */
export async function untilKnown(questions: Question[]): Promise<void> {
  try {
    // A refusal is an answer.
    await Promise.all(questions.map(question => learn(question).catch(refusal => refusal || Promise.reject(refusal))))
  }
  catch (error) {
    const confirm = await agrees(failureText(error), '重新加载', '继续')
    if (confirm) return untilKnown(questions)
  }
}
