import type { Page } from '@playwright/test'

/** The first generation's search for a round trip, as the promotion's channel opens it. */
export const searchOnChannel160 = (page: Page) => page.goto('/index.html#/pages/flight/index/index?planeType=1&RefId=160')
