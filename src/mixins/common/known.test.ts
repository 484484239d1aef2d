import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { knownMixin } from './known'

test('a figure is what the newest answer says; a refusal leaves it standing, another member doesn\'t', async () => {
  const answers: { resolve(value: number): void, reject(error: unknown): void }[] = []
  const points = openPage(() => knownMixin(() => new Promise<number>((resolve, reject) => answers.push({ resolve, reject }))))
  const [older, newer] = [points.load(), points.load()]
  answers[1]!.resolve(2)
  answers[0]!.reject(null)
  expect([await newer, await older, points.value, points.failure]).toEqual([true, false, 2, undefined])

  const refused = points.load()
  answers[2]!.reject({ Msg: '系统繁忙' })
  await refused
  expect([points.value, points.failure]).toEqual([2, '系统繁忙'])

  const late = points.load()
  points.forget()
  answers[3]!.resolve(3)
  await late
  expect([points.value, points.failure]).toEqual([undefined, undefined])
})
