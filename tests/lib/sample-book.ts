/*
 * Starts a program for one test, creates the template project through window.api and opens it at
 * the given address. The folder for saved files has to exist before the start, since the program
 * learns of it from its environment.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { openTabs } from './sample-project'
import { startProgram } from './start-program'

/** The template story, open at a page. Save dialogs answer `savedFiles`. */
export async function openSampleBook(url: string) {
  const savedFiles = mkdtempSync(join(tmpdir(), 'larkspine-saved-'))
  // Registered before the start, so the folder goes even when starting fails.
  onTestFinished(() => rmSync(savedFiles, { recursive: true, force: true }))
  const program = await startProgram({
    environment: { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${savedFiles}/` },
  })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const uuid = await page.evaluate(async () => {
    const { id, uuid } = await window.api.createTemplateProject()
    localStorage.setItem('currentProjectId', String(id))
    return uuid
  })
  await openTabs(page, uuid, [url])
  return { program, page, savedFiles, uuid }
}
