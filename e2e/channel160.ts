import type { Page } from '@playwright/test'
import { expect } from './app'

/** By the desk's two links: the promotion page sets the channel, then the first generation's search for a round trip opens. */
export async function searchOnChannel160(page: Page) {
  const links: { address: string }[] = await (await page.context().request.get('/desk/links')).json()
  const follow = (route: string) => page.goto(`/index.html#${links.find(({ address }) => address.includes(route))!.address}`)
  await follow('home/brovana')
  await expect(page.getByText('填写领取优惠券')).toBeVisible()
  await page.goto('about:blank')
  await follow('flight/index')
}
