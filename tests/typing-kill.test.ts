/*
 * Ends the program hard around typed text and checks what the next start shows. The first test
 * leaves the killing to the typing soak, with a fixed seed. The second restarts once in the normal
 * way, types, kills program and browser together and then types on.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { openBook } from './lib/open-book'
import typing from './soak/typing.soak'

it('keeps all but the last words when the whole program is killed while a writer types', async () => {
  await typing.run({ times: 3, seed: 1 })
})

it('goes on after a crash where the writer stopped, not where the evening began', async () => {
  const { program, page } = await openBook(['Ebb'])
  const paragraphs = (page: Page) => page.locator('main [contenteditable="true"] p')
  await paragraphs(page).click()
  await page.keyboard.press('End')
  await program.closeWindow()

  await program.start()
  const evening = await program.mainPage()
  await paragraphs(evening).click()
  await evening.keyboard.press('End')
  await evening.keyboard.type('\nThe tide went out.\nNobody saw it.', { delay: 60 })
  await evening.getByRole('status').getByText('Saved', { exact: true }).waitFor()
  // the browser writes `localStorage` a second later
  await evening.waitForTimeout(2500)
  await program.killWithBrowser()

  await program.start()
  const next = await program.mainPage()
  await paragraphs(next).last().waitFor()
  await next.waitForTimeout(500)
  // There is no click before this typing, so the words join the last paragraph only if the restart
  // brought back the caret as well as the text.
  await next.keyboard.type(' It came back.', { delay: 60 })
  await expect
    .poll(() => paragraphs(next).allTextContents())
    .toEqual(['Ebb.', 'The tide went out.', 'Nobody saw it. It came back.'])
})
