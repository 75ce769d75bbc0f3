import type { Locator, Page } from 'playwright-core'
import type { Program } from './program'

/** Goes to a section of the settings through the rail and the sidebar. */
export async function openSettings(page: Page, section: string) {
  await page.locator('.rail [data-to^="/settings"]').click()
  const sections = page.getByRole('navigation', { name: 'Settings', exact: true })
  await sections.locator(`[data-to="/settings/${section}"]`).last().click()
  return page.getByTestId('settings-page')
}

/** Clicks a control that opens the file chooser, and answers it with files made of these contents. */
export async function chooseFiles(
  control: Locator,
  files: Readonly<Record<string, string | Buffer>>,
) {
  const [chooser] = await Promise.all([control.page().waitForEvent('filechooser'), control.click()])
  await chooser.setFiles(
    Object.entries(files).map(([name, contents]) => ({
      name,
      mimeType: '',
      buffer: Buffer.from(contents),
    })),
  )
}

/** Drops files and folders of the disk, as the system does it. */
export async function dropFiles(
  program: Program,
  page: Page,
  place: { readonly x: number; readonly y: number },
  files: string[],
) {
  const devtools = await program.devtools(page)
  const data = { items: [], files, dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await devtools.send('Input.dispatchDragEvent', { type, ...place, data })
}
