import type { Page } from 'playwright-core'

/** Deletes what has this name in the sidebar, by its row's menu. */
export async function deleteRow(page: Page, name: string) {
  const row = page.getByRole('treeitem', { name })
  const entry = page.getByRole('menuitem', { name: /^Delete/ })
  await row.click({ button: 'right' })
  await entry.click()
  await row.waitFor({ state: 'detached' })
  // the menu fades out, and that of the next row has the same entry
  await entry.waitFor({ state: 'detached' })
}
