import { expect, test } from '../app'

// The roads' browser is in New York, where it is still the evening before. This phone's clock is a day ahead of that, too.
test('hotels are searched for the days that the form shows, over a reload and a midnight in China', async ({ page, context, signIn }) => {
  const searched: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('b2b/Hotel/Search')) searched.push(request.postDataJSON().ArrivalDate)
  })
  const button = (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first()
  await context.clock.setSystemTime('2026-03-17T10:00:00+08:00')
  await signIn('traveller', '/pages/product3.0/hotel/index/index')
  await expect(button(/03月16日 今天/)).toBeVisible()
  await page.reload()
  await expect(button(/03月16日 今天/)).toBeVisible()

  await context.request.post('/desk/clock', { data: { now: '2026-03-17T08:00:00+08:00' } })
  await page.clock.fastForward('22:00:00')
  await expect(button(/03月17日 今天/)).toBeVisible()
  await button('请选择入住城市').click()
  await page.getByPlaceholder(/请输入城市/).fill('上海')
  await button(/上海，浦东新区/).click()
  await button('查 询').click()
  await expect(page).toHaveURL(/hotel\/list\/list/)
  expect([...new Set(searched)]).toEqual(['2026-03-17'])
})

test('abroad, a night that has begun in China is tonight: it is kept on the way back from the list', async ({ page, signIn }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first()
  await signIn('traveller', '/pages/product3.0/hotel/index/index')
  await page.getByRole('tab', { name: '国际酒店' }).click()
  await expect(button('酒店钻级')).toBeVisible()
  await expect(button('当前位置')).toBeHidden()
  await button(/03月16日/).click()
  await button(/^3月15日/).click()
  await button(/^3月16日/).click()
  await expect(button(/03月15日.*03月16日/)).toBeVisible()
  await button('请选择入住城市').click()
  await page.getByPlaceholder(/请输入城市/).fill('新加坡')
  await button(/^新加坡/).click()
  const search = page.waitForRequest(/b2b\/.*Hotel.*Search/)
  await button('查 询').click()
  expect((await search).postDataJSON()).toMatchObject({ ArrivalDate: '2026-03-15', DepartureDate: '2026-03-16' })
  await expect(page).toHaveURL(/hotel\/list\/list/)
  await page.goBack()
  await expect(button(/03月15日.*03月16日/)).toBeVisible()
  await page.reload()
  await page.getByRole('tab', { name: '国际酒店' }).click()
  await expect(button(/03月15日.*03月16日/)).toBeVisible()
})
