import type { Page } from '@playwright/test'
import { expect } from './app'

/** What a thumb does on the forms and pages of bills. */
export function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  const tap = async (...names: (string | RegExp)[]) => {
    for (const name of names) await button(name).tap()
  }
  const text = (words: string | RegExp) => page.getByText(words).filter({ visible: true }).first()
  return {
    tap,
    text,
    type: (placeholder: string, words: string) => page.getByPlaceholder(placeholder).last().fill(words),
    async select(row: RegExp, option: string) {
      await tap(row)
      await page.getByRole('radio', { name: option, exact: true }).tap()
      await expect(page.getByRole('dialog')).toBeHidden()
    },
    async pickDay(row: RegExp, day: number) {
      await tap(row)
      await page.getByRole('option', { name: `${day}日`, exact: true }).dispatchEvent('click')
      await tap('确定')
      await expect(page.getByRole('dialog')).toBeHidden()
    },
    /** The address of the bill's page, once it has replaced the form. */
    async submit() {
      await tap('提交')
      await expect(page).toHaveURL(/detail\?/i)
      return new URL(page.url()).hash.slice(1)
    },
  }
}
