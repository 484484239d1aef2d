import { changeReplies, member, open, repeat } from '../tools.mjs'

export const rows = [
  { name: 'Account book: a tick among 300 costs', unit: 'ms', goal: 100, measure: () => repeat(3, tickCost) },
]

async function tickCost() {
  const { context, page } = await open('pages/expenseControl/costList?type=1', await member())
  await page.waitForLoadState('networkidle')
  await changeReplies(page, 'GetExpenseCostList', ({ Data }) => {
    // The first cost bars those of the other application, a third of all.
    const cost = index => ({ ...Data.List[0], CostId: index + 1, NeedPerfect: false, ApplySerialNo: ['A', 'B', 0][index % 3] })
    Data.List = Array.from({ length: 300 }, (_, index) => cost(index))
  })
  await page.getByRole('button', { name: '报销中' }).click()
  await page.getByRole('dialog').getByText('未报销').click()
  await page.getByRole('button', { name: '选择', exact: true }).click()
  const time = await page.evaluate(async () => {
    await window.drawn('[role=checkbox]', 300)
    await new Promise(resolve => setTimeout(resolve, 1000))
    const start = performance.now()
    document.querySelector('[role=checkbox]').click()
    return await window.drawn('[role=checkbox][aria-disabled=true]', 100) - start
  })
  await context.close()
  return time
}
