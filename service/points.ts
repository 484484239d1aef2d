/*
 * Answers the app's questions about a member's bonus points, as a summary and as pages of entries
 * for one product line.
 */
import { pageBonuspointsByProductLineApi, queryBonuspointsSummaryApi } from '../src/common/endpoints/member'
import { answer, ok } from './answer'
import { summaryOf } from './world/points'

answer(queryBonuspointsSummaryApi, (_, { member }) => ok(summaryOf(member.points)))

answer(pageBonuspointsByProductLineApi, ({ currentIndex, pageSize, productLine }, { member }) => {
  const entries = member.points.filter(entry => entry.productLine === productLine)
  // Pages count from 1: page 2 of size 10 is slice(10, 20). Without entries, the list is empty and
  // pages is 0.
  return ok({ list: entries.slice((currentIndex - 1) * pageSize, currentIndex * pageSize), pages: Math.ceil(entries.length / pageSize) })
})
