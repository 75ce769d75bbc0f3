/*
 * Checks how the window and its recovery page behave through reloads, second starts, kills,
 * crashes and missing files. The tests in the first group share one program and run in order, so
 * each has to leave it in a state the next can use. The later tests start their own, because they
 * end or damage it. Most of them tell the outcome by which page can be reached, mainPage or
 * setupPage.
 */
import '@pages/foundation/data/window-api'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { onboardingTexts } from '@content/english/onboarding'
import { describe, expect, it } from 'vitest'
import { loadAnew } from './lib/sample-project'
import { shareProgram, startProgram } from './lib/start-program'

describe('the main window', () => {
  const started = shareProgram()

  it('loads its page anew without a question, which would bring it in front of other programs', async () => {
    const page = await started().mainPage()
    const questions: string[] = []
    // The listener is in place before the reload, as a question asked earlier would go unnoticed.
    page.on('dialog', dialog => questions.push(dialog.type()))
    await loadAnew(page)
    expect(questions).toEqual([])
  })

  it('refuses the requests of an embedded frame', async () => {
    const program = started()
    const page = await program.mainPage()
    await page.evaluate(() => {
      const frame = document.createElement('iframe')
      frame.src = location.href
      document.body.append(frame)
    })
    await expect.poll(() => page.frames()).toHaveLength(2)
    // The page's own frame comes first in the list, so the embedded one is at index 1.
    const frame = page.frames()[1]
    await expect(frame?.evaluate(() => window.api.getSetup())).rejects.toThrow(
      'Untrusted IPC sender',
    )
    // The same request from the page itself must still be answered, which shows that the refusal
    // is about the frame and not the call.
    expect(await page.evaluate(() => window.api.getSetup())).toMatchObject({ name: 'Ada' })
  })

  it('is back in its place after the program was killed', async () => {
    const program = started()
    const place = { left: 120, top: 80, width: 900, height: 700 }
    const devtools = await program.devtools(await program.mainPage())
    const { windowId } = await devtools.send('Browser.getWindowForTarget')
    await devtools.send('Browser.setWindowBounds', { windowId, bounds: place })
    const file = join(program.userData, 'main-window-state.json')
    // A killed program gets no chance to write on its way out, so the place must be in the file
    // before the kill. The file names the corner x and y where the browser says left and top: left
    // 120 is stored as x 120.
    await expect
      .poll(() => JSON.parse(readFileSync(file, 'utf8')))
      .toMatchObject({ bounds: { x: 120, y: 80, width: 900, height: 700 } })
    await program.kill()

    await program.start()
    const restored = await program.devtools(await program.mainPage())
    await expect
      .poll(() => restored.send('Browser.getWindowForTarget'))
      .toMatchObject({ bounds: place })
  })

  it('comes forward when the program is started again', async () => {
    const program = started()
    const page = await program.mainPage()
    await page.evaluate(() => window.api.minimizeWindow())
    const devtools = await program.devtools(page)
    const windowState = async () =>
      (await devtools.send('Browser.getWindowForTarget')).bounds.windowState
    await expect.poll(windowState).toBe('minimized')

    expect(await program.startSecond()).toBe(0)
    await expect.poll(windowState).toBe('normal')
    // The second start must bring up the existing window, not open another page.
    expect(page.context().pages()).toHaveLength(1)
  })

  it('makes way for the recovery while the workspace is missing, and comes back with it', async () => {
    const program = started()
    // The program is stopped before its folder is moved, and the folder is moved back before the
    // last start, which also leaves the main page for the next test.
    await program.kill()
    const elsewhere = `${program.workspace} on a drive`
    renameSync(program.workspace, elsewhere)
    await program.start()
    const recovery = await program.setupPage()
    await recovery.getByText(onboardingTexts.setup.recovery.startupFailed).waitFor()
    // The recovery must not put a new, empty workspace where the missing one belongs.
    expect(existsSync(program.workspace)).toBe(false)
    await program.quit()

    renameSync(elsewhere, program.workspace)
    await program.start()
    await program.mainPage()
  })

  it('brings a crashed page back, and opens the recovery when it crashes again', async () => {
    const program = started()
    const crash = async () => {
      const devtools = await program.devtools(await program.mainPage())
      // The crash can take the reply down with it, so a rejection is expected here. Connecting
      // again comes before any further search for a page.
      await devtools.send('Page.crash').catch(() => {})
      await program.connect()
    }
    await crash()
    await (await program.mainPage()).getByRole('heading', { level: 1 }).waitFor()
    await crash()
    const recovery = await program.setupPage()
    await recovery.getByText(onboardingTexts.setup.recovery.windowCrashed).waitFor()
    const [, dumps] = /crashDumpsPath: '(.*)'/.exec(program.log) ?? []
    // Each crash leaves one dump, so the two crashes above make 2. The folder's path is taken from
    // the program's log.
    const countDumps = () =>
      readdirSync(join(dumps!, 'pending')).filter(name => name.endsWith('.dmp')).length
    await expect.poll(countDumps).toBe(2)
  })
})

it('says what happened when its browser is killed', async () => {
  const program = await startProgram()
  await (await program.mainPage()).getByRole('heading', { level: 1 }).waitFor()
  await program.killBrowser()
  const recovery = await program.setupPage()
  await recovery.getByText(onboardingTexts.setup.recovery.windowCrashed).waitFor()
})

it('closes a page that hangs when the writer says so', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const hanging = page.waitForEvent('console', message => message.text() === 'hanging')
  // Not awaited, since the loop never ends. The catch takes the rejection that comes when the page
  // is closed under it.
  page.evaluate(`console.log('hanging'); for (;;);`).catch(() => {})
  await hanging
  // Awaited only after the answer: quitting cannot finish while the question is open.
  const ended = program.quit()
  await program.answer('Your latest changes are still saving', 'Close anyway')
  expect(await ended).toBe(0)
})

it('opens a working recovery window when the settings cannot be read', async () => {
  const program = await startProgram()
  await program.closeWindow()
  const settings = join(program.userData, 'larkspine-rorar.json')
  rmSync(settings)
  // A folder in the file's place makes reading fail, which is a different case from a file that
  // does not exist.
  mkdirSync(settings)
  await program.start()
  const recovery = await program.setupPage()
  await recovery.getByText(onboardingTexts.setup.recovery.startupFailed).waitFor()
})
