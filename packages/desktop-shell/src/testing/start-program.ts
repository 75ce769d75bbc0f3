import { type ChildProcess, fork } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, chromium, type Page } from 'playwright-core'
import { bundleForNode, bundlePageScript } from '../../../../scripts/lib/build.mjs'
import { removeProfile } from '../browser/remove-profile'
import type { Surroundings } from './program'

type Step<Argument, Result> = (
  surroundings: Surroundings,
  argument: Argument,
) => Result | Promise<Result>

export type Program = Awaited<ReturnType<ProgramFolder['start']>>
export type ProgramFolder = Awaited<ReturnType<typeof buildProgram>>

const SOURCES = 'packages/desktop-shell/src/testing'
const PAGE = `<!doctype html><html lang="en"><meta charset="utf-8"><title>Fixture</title>
<script src="early.js"></script><textarea></textarea>`

/** Builds the program of the tests into a folder of its own, with the pages it shows. */
export async function buildProgram(pages: Readonly<Record<string, string | Uint8Array>> = {}) {
  // with LC_ALL below: under such a locale the browser by itself finds no such folder
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-shell-ö-'))
  const pagesFolder = join(folder, 'pages')
  mkdirSync(pagesFolder)
  const early = `window.early = Object.keys(window.main ?? {})
    window.main?.tell('loaded', location.pathname)`
  for (const [name, content] of Object.entries({
    'index.html': PAGE,
    'early.js': early,
    ...pages,
  })) {
    writeFileSync(join(pagesFolder, name), content)
  }
  await bundleForNode([`${SOURCES}/program.ts`], join(folder, 'program'))
  await bundlePageScript(`${SOURCES}/bridge-script.ts`, folder)

  return {
    folder,
    remove: () => removeProfile(folder),
    /** Starts it without a screen. Its pages are driven like those of the real program. */
    start: () => startProgram(folder, pagesFolder),
    /** The same, on a network of its own, which has no address yet. Nothing outside can drive its pages. */
    startOnOwnNetwork: () => startProgram(folder, pagesFolder, OWN_NETWORK),
    /** The page of a program that has started by itself. */
    pageOfOther: async () => (await connect(folder)).contexts()[0]?.pages()[0],
  }
}

/** The rest of the command line runs there. */
const OWN_NETWORK = ['unshare', '-rn', 'sh', '-ec', 'ip link set lo up; exec "$@"', 'sh']

async function startProgram(
  folder: string,
  pagesFolder: string,
  surroundings: readonly string[] = [],
) {
  const [execPath = '', ...execArgv] = [...surroundings, process.execPath, '--enable-source-maps']
  const child = fork(join(folder, 'program', 'program.js'), [folder, pagesFolder], {
    env: {
      ...process.env,
      LC_ALL: 'C',
      LARKSPINE_E2E_HEADLESS: '1',
      LARKSPINE_E2E_DEBUGGING: '1',
    },
    execPath,
    execArgv,
    serialization: 'advanced',
  })
  const ended = new Promise<number | NodeJS.Signals | null>(resolve =>
    child.once('exit', (code, signal) => resolve(signal ?? code)),
  )
  const isReady = await Promise.race([
    new Promise<boolean>(resolve => child.once('message', () => resolve(true))),
    ended.then(() => false),
  ])
  const notes: string[] = []
  child.on('message', ({ note }: { note?: string }) => {
    if (note !== undefined) notes.push(note)
  })
  let browser: Browser | undefined
  return {
    pid: child.pid ?? 0,
    isReady,
    /** How the process ended: its exit code, or the signal that ended it. */
    ended,
    /** What the steps have noted. */
    notes,
    run: <Result, Argument = undefined>(step: Step<Argument, Result>, argument?: Argument) =>
      runStep<Result>(child, step.toString(), argument),
    /** Every page that the program shows, message boxes included. */
    pages: async (): Promise<Page[]> => {
      browser ??= await connect(folder)
      return browser.contexts().flatMap(context => context.pages())
    },
    page: async (): Promise<Page> => {
      browser ??= await connect(folder)
      const page = browser.contexts()[0]?.pages()[0]
      if (!page) throw new Error('The program shows no page')
      return page
    },
    /** As when the browser itself gives a page up: nobody is asked. */
    endPage: async (page: Page) => {
      const session = await page.context().newCDPSession(page)
      const { targetInfo } = await session.send('Target.getTargetInfo')
      const whole = await browser?.newBrowserCDPSession()
      await whole?.send('Target.closeTarget', { targetId: targetInfo.targetId })
    },
    stop: async () => {
      await browser?.close()
      child.kill('SIGKILL')
      await ended
    },
  }
}

let lastId = 0

function runStep<Result>(child: ChildProcess, source: string, argument: unknown): Promise<Result> {
  lastId += 1
  const id = lastId
  return new Promise((resolve, reject) => {
    const listen = (answer: { id: number; value: Result; failure?: string }) => {
      if (answer.id !== id) return
      child.off('message', listen)
      if (answer.failure === undefined) resolve(answer.value)
      else reject(new Error(answer.failure))
    }
    child.on('message', listen)
    child.send({ id, source, argument })
  })
}

async function connect(folder: string): Promise<Browser> {
  const activePort = readFileSync(join(folder, 'data', 'browser', 'DevToolsActivePort'), 'utf8')
  const [port, path] = activePort.split('\n')
  const browser = await chromium.connectOverCDP(`ws://127.0.0.1:${port}${path}`)
  // without a listener it would agree to every question whether to leave a page
  for (const context of browser.contexts()) context.on('dialog', () => {})
  return browser
}
