import { type ChildProcess, spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { createWorkspaceDatabase } from '@main/db/create-workspace-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { findProgramFolder } from '@main/utils/program-folder'
import { type Browser, chromium, type Locator, type Page } from 'playwright-core'
import { removeProfile } from '../../packages/desktop-shell/src/browser/remove-profile'

/**
 * The real program, run without a screen in a temporary folder of its own, as often as one likes.
 *
 *     const program = await startProgram()       // an empty workspace is set up and open
 *     const page = await program.mainPage()      // a page of Playwright
 *     await page.getByRole('textbox').fill('Nineteen bells')
 *     await program.closeWindow()                // as the writer does it; `quit` and `kill` are others
 *     await program.start()                      // again, in the same folder
 *
 * `startProgram` of `start-program.ts` ends with its test, and shows the log when that fails. Each start
 * takes the browser two seconds of a processor, so tests that only look at pages share a program:
 *
 *     const program = shareProgram()             // beside the tests; in them, `program()` is the program
 *
 * and each makes a project of its own with `window.api`. Wait for what a page shows, never for a time.
 * `npm test` builds the program first; a single file run by hand does not: `npm run build` does.
 */
export class Program {
  private readonly folder = mkdtempSync(join(tmpdir(), 'larkspine-program-'))
  /** Settings, window placement and the browser's profile. */
  readonly userData = join(this.folder, 'user')
  /** What the set-up's folder dialog answers. */
  readonly documents = join(this.folder, 'documents')
  readonly workspace = join(this.documents, 'Books')
  /** What the program has written to its output in all of its runs. */
  log = ''
  /** What `start` runs: the built checkout, unless a test puts an unpacked release here. */
  command = [
    process.execPath,
    '--enable-source-maps',
    join(findProgramFolder(), 'dist', 'main', 'main.js'),
  ]

  private readonly portFile = join(this.userData, 'browser', 'DevToolsActivePort')
  private process: ChildProcess | null = null
  private ended: Promise<number | null> = Promise.resolve(null)
  private browser: Browser | null = null
  private address = ''

  constructor(private readonly environment: Readonly<Record<string, string>>) {}

  get processId(): number {
    return this.process?.pid ?? Number.NaN
  }

  async start(): Promise<void> {
    rmSync(this.portFile, { force: true })
    this.process = this.spawn()
    this.ended = endOf(this.process)
    await this.findBrowser()
  }

  /** Connects to the program that this one starts in its place once `button` is pressed. */
  async followRelaunch(button: Locator, press?: () => Promise<unknown>): Promise<void> {
    rmSync(this.portFile, { force: true })
    await pressToClose(button, press)
    while (!existsSync(this.portFile)) await sleep(50)
    // a new version that does not start ends again: `page` finds the next one
    await this.findBrowser().catch(() => {})
  }

  private async findBrowser(): Promise<void> {
    const { portFile } = this
    const ports = await this.until(() => existsSync(portFile) && readFileSync(portFile, 'utf8'))
    this.address = `http://127.0.0.1:${ports.split('\n')[0]}`
    await this.connect()
  }

  /** Also takes a new look at the windows after a page has crashed: Playwright gives up on that page. */
  async connect(): Promise<void> {
    await this.browser?.close()
    this.browser = await chromium.connectOverCDP(this.address, { noDefaults: true })
    for (const context of this.browser.contexts()) {
      // what a page shows first may take a busy machine more than the usual half a minute
      context.setDefaultTimeout(120_000)
      // Playwright answers dialogs that nobody listens to; these are the program's own
      context.on('dialog', () => {})
    }
  }

  /** Starts the program once more beside the one that runs, and resolves to how that start ended. */
  startSecond = () => endOf(this.spawn())

  /** The browser's own view of a page, for what Playwright has no word for. */
  devtools = (page: Page) => page.context().newCDPSession(page)

  mainPage = () => this.page(isMainPage)
  setupPage = () => this.page(page => page.url().includes('/setup.html'))

  /** Presses the last button of the set-up, and resolves to the main page that comes in its place. */
  async finishSetup(button: Locator, press?: () => Promise<unknown>): Promise<Page> {
    await pressToClose(button, press)
    return this.mainPage()
  }

  /** Presses a button of one of the program's questions. They are known by their first lines. */
  async answer(messages: string | readonly string[], button: string): Promise<void> {
    const isQuestion = async (page: Page) =>
      // a main page that hangs would never tell its title, and one that loads or closes has none
      !isMainPage(page) && [messages].flat().includes(await page.title().catch(() => ''))
    const box = await this.page(isQuestion)
    await pressToClose(box.getByRole('button', { name: button }))
  }

  /** Closes the main window as its own button does, and resolves to the exit code once all has ended. */
  async closeWindow(): Promise<number | null> {
    const page = await this.mainPage()
    await page.close({ runBeforeUnload: true })
    return this.end()
  }

  /** Ends the program as the system does it when the writer logs out. */
  async quit(): Promise<number | null> {
    this.process?.kill('SIGTERM')
    return this.end()
  }

  async kill(): Promise<void> {
    this.process?.kill('SIGKILL')
    await this.end()
  }

  /** As when the power fails: the browser, too, has no time to put anything in order. */
  async killWithBrowser(): Promise<void> {
    const browser = await this.browserProcessId()
    this.process?.kill('SIGKILL')
    if (browser) process.kill(browser, 'SIGKILL')
    await this.end()
  }

  /** From here until `resume` the page gets no answer to anything that it asks for. */
  pause = () => process.kill(this.processId, 'SIGSTOP')
  resume = () => process.kill(this.processId, 'SIGCONT')

  /** Kills the browser alone, and connects to the one that the program starts in its place. */
  async killBrowser(): Promise<void> {
    const browser = await this.browserProcessId()
    rmSync(this.portFile, { force: true })
    if (browser) process.kill(browser, 'SIGKILL')
    await this.findBrowser()
  }

  private async browserProcessId(): Promise<number | undefined> {
    const devtools = await this.browser?.newBrowserCDPSession()
    const answer = await devtools?.send('SystemInfo.getProcessInfo')
    return answer?.processInfo.find(({ type }) => type === 'browser')?.id
  }

  /** Waits until the program has ended by itself, and its browser with it. */
  async end(): Promise<number | null> {
    const code = await this.ended
    while (this.browser?.isConnected()) await sleep(20)
    return code
  }

  async dispose(): Promise<void> {
    await this.kill()
    await removeProfile(this.folder)
  }

  private spawn(): ChildProcess {
    const child = spawn(this.command[0]!, this.command.slice(1), {
      env: {
        ...process.env,
        LARKSPINE_USER_DATA_DIR: this.userData,
        LARKSPINE_E2E_DEBUGGING: '1',
        LARKSPINE_E2E_HEADLESS: '1',
        LARKSPINE_E2E_OPEN_DIALOG_PATH: this.documents,
        ...this.environment,
      },
    })
    // also when the test run is broken off
    const endWithUs = () => child.kill('SIGKILL')
    process.once('exit', endWithUs)
    child.once('exit', () => process.off('exit', endWithUs))
    const keep = (chunk: Buffer) => {
      this.log += chunk
    }
    child.stdout.on('data', keep)
    child.stderr.on('data', keep)
    return child
  }

  page(isWanted: (page: Page) => boolean | Promise<boolean>): Promise<Page> {
    return this.until(async () => {
      if (!this.browser?.isConnected()) await this.findBrowser().catch(() => {})
      const pages = this.browser?.contexts().flatMap(context => context.pages()) ?? []
      for (const page of pages) if (await isWanted(page)) return page
      return null
    })
  }

  private async until<Result>(look: () => Result | Promise<Result>): Promise<Found<Result>> {
    // on a busy machine the start alone can take half a minute
    for (const deadline = Date.now() + 120_000; Date.now() < deadline; await sleep(20)) {
      const found = await look()
      if (found) return found as Found<Result>
      // a relaunched program still holds the output of the one that we started
      if (this.process?.exitCode !== null && this.process?.stdout?.closed) break
    }
    throw new Error(`The program did not show what was looked for:\n${this.log}`)
  }
}

const isMainPage = (page: Page) => page.url().includes('/index.html')

/** Its window can be gone before Playwright hears that the button was pressed. */
async function pressToClose(button: Locator, press: () => Promise<unknown> = () => button.click()) {
  // a move or an update has much to do before
  const hasClosed = button.page().waitForEvent('close', { timeout: 120_000 })
  await Promise.any([hasClosed, press()])
  await hasClosed
}

type Found<Result> = NonNullable<Exclude<Result, false>>

const endOf = (child: ChildProcess) =>
  new Promise<number | null>(resolve => child.once('close', code => resolve(code)))

export type LaunchOptions = {
  /** False begins with the first run, where the writer has no workspace yet. */
  readonly hasWorkspace?: boolean
  readonly environment?: Readonly<Record<string, string>>
}

export async function launchProgram({
  hasWorkspace = true,
  environment = {},
}: LaunchOptions = {}): Promise<Program> {
  const program = new Program(environment)
  if (hasWorkspace) setUpWorkspace(program)
  try {
    await program.start()
  } catch (error) {
    await program.dispose()
    throw error
  }
  return program
}

/** As if the first run had been long ago. */
export function setUpWorkspace({ userData, workspace }: Pick<Program, 'userData' | 'workspace'>) {
  createWorkspace(workspace)
  openSetupStore(userData).set('setup', {
    setupComplete: true,
    theme: 'beta-test',
    name: 'Ada',
    projectPath: workspace,
    joinedAt: 1_700_000_000_000,
    tutorial_completed: true,
  })
}

/** An empty workspace, as set-up leaves it behind. */
export function createWorkspace(folder: string): void {
  const database = join(folder, appDirectoryName, WORKSPACE_DB_FILE)
  createWorkspaceDatabase(database, join(findProgramFolder(), 'migrations'))
}
