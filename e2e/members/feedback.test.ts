import { expect, test } from '../app'

test('a complaint about a train order is filed with its media, resolved and rated', async ({ page, context, signIn }) => {
  const top = page.locator('.kit-page:not(.kit-page--covered)')
  const button = (name: string | RegExp) => top.getByRole('button', { name }).filter({ visible: true }).last()
  async function attach(source: string, files: { name: string, mimeType: string, buffer: Buffer }[]) {
    await button('添加附件').tap()
    const chooser = page.waitForEvent('filechooser')
    await button(source).tap()
    await (await chooser).setFiles(files)
  }
  await signIn('classic', '/pages/order3.0/train/detail?orderNo=T20260201')
  await button('联系客服').tap()
  await button('投诉与建议').tap()

  await top.getByRole('checkbox', { name: /上海虹桥→北京南/ }).tap()
  await top.getByLabel('反馈内容').fill('座位和订单不符')
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await attach('上传照片', [picture, picture])
  await expect(top.getByText('2/6')).toBeVisible()
  const video = await (await context.request.get('/images/feedback/room.webm')).body()
  await attach('上传视频', [{ name: 'a.webm', mimeType: 'video/webm', buffer: video }])
  await button('查看第3个附件').tap()
  await expect(top.getByText('3/3')).toBeVisible()
  await page.goBack()
  await top.getByLabel('联系方式').fill('13800000009')
  await button('提交反馈').tap()

  await expect(top.getByRole('heading', { name: '待处理' })).toBeVisible()
  await expect(button('T20260201')).toBeVisible()
  await expect(top.locator('video')).toHaveCount(1)
  await context.request.post('/desk/clock', { data: { now: '2026-03-16T11:00:00+08:00' } })
  await button('返回').tap()

  const ticket = top.getByRole('listitem').filter({ hasText: '座位和订单不符' })
  await ticket.getByRole('button', { name: '评价服务' }).tap()
  await top.getByRole('radio', { name: '一般' }).tap()
  for (const stars of await top.getByRole('radio', { name: '4星' }).all()) await stars.tap()
  await button('提交评价').tap()
  await expect(page.getByText('评价成功')).toBeVisible()
  await expect(ticket.getByRole('button', { name: '评价服务' })).toHaveCount(0)
})

test('a question is found by its type and voted on', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/my/customerService/customerService')
  await page.getByRole('button', { name: '预订&退改' }).tap()
  await expect(page.getByRole('heading', { name: '预订&退改' })).toBeVisible()
  await page.getByRole('button', { name: /^超出差旅标准/ }).tap()
  const vote = page.waitForRequest(/AddQuestionIsHelpNum/)
  await page.getByRole('button', { name: '没帮助' }).tap()
  expect((await vote).postDataJSON()).toMatchObject({ QuestionId: '6', Useless: 0 })
  await expect(page.getByText('感谢您的反馈')).toBeVisible()
})
