import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { answerMixin } from './answer'

interface Asked { question: number, resolve(value: string): void, reject(reason: unknown): void }

function open(isNeeded = false) {
  const question = ref<number>()
  const asked: Asked[] = []
  const ask = (question: number) => new Promise<string>((resolve, reject) => asked.push({ question, resolve, reject }))
  const answer = openPage(() => answerMixin(() => question.value, ask, { neededIf: () => isNeeded }))
  dialogs.toast = undefined
  return { question, asked, answer }
}
const soon = () => new Promise(resolve => setTimeout(resolve))

test('an answer counts only for the question that it answers', async () => {
  const { question, asked, answer } = open()
  expect(await answer.demand()).toBe(true)
  question.value = 1
  await nextTick()
  asked[0]!.resolve('one')
  await soon()
  expect([answer.value, answer.isUnderWay]).toEqual(['one', false])

  question.value = 2
  expect([answer.value, answer.last]).toEqual([undefined, undefined])
  // At the tap it isn't there yet, and while he waits he changes his mind.
  const demanded = answer.demand()
  question.value = 3
  asked[1]!.resolve('two')
  await soon()
  expect([answer.value, asked.map(({ question }) => question)]).toEqual([undefined, [1, 2, 3]])
  asked[2]!.resolve('three')
  expect([await demanded, answer.value]).toEqual([true, 'three'])
})

test('whoever needs it asks again after a lost reply, and only he who needs it stops at a refusal', async () => {
  for (const [isNeeded, mayGoOn] of [[false, true], [true, false]]) {
    const { question, asked, answer } = open(isNeeded)
    question.value = 1
    await nextTick()
    asked[0]!.reject(null)
    await soon()
    expect([answer.failure, answer.isRefused]).toEqual(['网络异常，请检查网络', false])
    const demanded = answer.demand()
    await soon()
    asked[1]!.reject({ Code: '2000', Msg: '暂无权限' })
    await soon()
    // Whoever still needs it after the refusal was asked for once at this tap.
    expect([await demanded, answer.isRefused, asked.length, dialogs.toast?.title]).toEqual([mayGoOn, true, 2, mayGoOn ? undefined : '暂无权限'])
  }
})

test('what is outdated is drawn but not decided by, and a reply from before doesn\'t bring it back', async () => {
  const { question, asked, answer } = open()
  question.value = 1
  await nextTick()
  asked[0]!.resolve('待支付')
  await soon()
  void answer.load()
  answer.outdate()
  asked[1]!.resolve('待支付')
  await soon()
  expect([answer.value, answer.last]).toEqual([undefined, '待支付'])
  const demanded = answer.demand()
  asked[2]!.reject(null)
  await soon()
  asked[3]!.reject(null)
  expect([await demanded, answer.value, answer.last, answer.failure]).toEqual([false, undefined, '待支付', '网络异常，请检查网络'])
  const again = answer.load()
  asked[4]!.resolve('已取消')
  expect([await again, answer.value]).toEqual([true, '已取消'])
})
