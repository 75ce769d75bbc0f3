/*
 * Drives one ornament through the open page by keyboard and pointer, then reads the segment back
 * through window.api, so the verdict falls on the stored document and not on what the page shows.
 * The steps build on each other: the slash command inserts the node, its toolbar changes it, and a
 * drag sets its width.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { openBook } from './lib/open-book'

test('an ornament is inserted, exchanged, flipped and resized, and stored so', async () => {
  const { page, ids } = await openBook(['Ebb'])
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const stored = async () => {
    const segment = await page.evaluate(id => window.api.getSegmentById(id), ids[0]!)
    // Looks at top-level nodes and gives undefined while none is a decoration, which toMatchObject
    // refuses, so the poll below goes on.
    return (segment!.description as RichContentNode).content?.find(
      ({ type }) => type === 'decoration',
    )?.attrs
  }
  await page.locator('.ProseMirror > p').last().click()
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  await page.keyboard.type('/decor')
  await page.getByRole('option', { name: 'Decoration' }).click()
  await page.getByRole('group', { name: 'Decoration' }).first().click()
  await button('Flip decoration vertically').click()
  expect(await findSeriousFaults(page, '[role="toolbar"][aria-label="Decoration"]')).toEqual([])
  await button('Turn into decoration').click()
  await page.getByLabel('Decoration 7', { exact: true }).click()
  await page
    .getByLabel(/^Resize decoration/)
    .last()
    .hover()
  await page.mouse.down()
  await page.mouse.move(1500, 300, { steps: 4 })
  await page.mouse.up()
  await expect.poll(stored).toMatchObject({
    flipY: true,
    decorationId: expect.not.stringMatching(/^group-1$/),
    width: expect.stringMatching(/%$/),
  })
})
