import { type ChildProcess, spawn } from 'node:child_process'
import { join } from 'node:path'
import type { Readable, Writable } from 'node:stream'
import { readTimeZone } from '../system/time-zone'
import { utf8Locale } from '../system/utf8-locale'
import { findBrowser, SNAP } from './find-browser.mjs'
import { Connection } from './protocol'
import { placeInSnap } from './snap-profile'

/**
 * The browser drops every key before a page's first paint, unless this is off and `--allow-pre-commit-input` is on.
 * On a busy computer a reload lost whole sentences.
 */
const KEY_DROPPING_FEATURE = 'RenderDocument'

/** What every browser of ours does without: everything that calls home, offers, asks or remembers. */
const QUIET = [
  '--remote-debugging-pipe',
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-default-apps',
  '--disable-domain-reliability',
  '--disable-client-side-phishing-detection',
  `--disable-features=${[
    'Translate',
    'MediaRouter',
    'OptimizationHints',
    'AutofillServerCommunication',
    'InterestFeedContentSuggestions',
    'CertificateTransparencyComponentUpdater',
    'DialMediaRouteProvider',
    KEY_DROPPING_FEATURE,
  ].join()}`,
  '--allow-pre-commit-input',
  // without it, `localStorage` reaches the disk once a minute, and a crash takes tabs and drafts back by as much
  '--enable-aggressive-domstorage-flushing',
  '--disable-search-engine-choice-screen',
  '--password-store=basic',
  '--use-mock-keychain',
  '--metrics-recording-only',
  '--no-pings',
  '--no-service-autorun',
  '--force-webrtc-ip-handling-policy=disable_non_proxied_udp',
]

/** The browser refuses its sandbox to root, and says so in every window unless it is under test. */
const forRoot = () => (process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [])

/**
 * Keeps a dump of each crashed process in `folder`, and uploads none. On Linux the consent to uploads would
 * stand in the profile, where nobody gives it. Elsewhere it may be that of the writer's own browser, which
 * `CHROME_HEADLESS` overrules. On Linux that variable would hide the windows from screen readers.
 */
const keepCrashDumps = (folder: string) => ({
  BREAKPAD_DUMP_LOCATION: folder,
  ...(process.platform !== 'linux' && { CHROME_HEADLESS: '1' }),
})

/** The browser finds no other profile under a locale without UTF-8. */
const localeFor = (profile: string) => (/^[ -~]*$/.test(profile) ? {} : utf8Locale())

export const NO_BROWSER =
  'No browser was found. Install Chromium, or name one in LARKSPINE_BROWSER.'

/** The first one that lets its pipe load the extension behind `WindowHelper`. */
const OLDEST_VERSION = 126

export type BrowserProcess = {
  /** Program file and version, for messages. */
  readonly name: string
  readonly connection: Connection
  readonly crashDumpsPath: string
  /** In which it has started. */
  readonly timeZone: string
  /** Settles when the process has ended; true when it went in good order. */
  readonly ended: Promise<boolean>
  /** Ends it, without asking its pages. */
  close(): Promise<void>
}

/** On a busy computer it takes its time to store what its pages have kept. */
const CLOSE_WAIT_MS = 20_000

/** Starts a browser of ours on a profile folder of its own. It ends with this process. */
export async function startBrowser(
  profileFolder: string,
  switches: readonly string[],
  environment: NodeJS.ProcessEnv = {},
): Promise<BrowserProcess> {
  const program = findBrowser()
  if (program === null) throw new Error(NO_BROWSER)
  const profile = program === SNAP ? await placeInSnap(profileFolder) : profileFolder
  const crashDumpsPath = join(profile, 'Crash dumps')
  const child = spawn(
    program,
    [...QUIET, ...forRoot(), `--user-data-dir=${profile}`, ...switches],
    {
      env: {
        ...process.env,
        ...localeFor(profile),
        ...keepCrashDumps(crashDumpsPath),
        ...environment,
      },
      stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
      // a signal to our process group, such as Ctrl+C, must reach only this process: it lets the
      // pages save first
      detached: process.platform !== 'win32',
    },
  )
  const ended = endOf(child)
  const connection = new Connection(child.stdio[3] as Writable, child.stdio[4] as Readable)
  const reason = lastWordsOf(child)
  const timeZone = readTimeZone()
  const answer = await connection.browser.send('Browser.getVersion').catch(() => null)
  if (!answer) throw new Error(`The browser did not start: ${program}\n${await reason}`)
  const close = async () => {
    connection.browser.tell('Browser.close')
    const timer = setTimeout(() => child.kill('SIGKILL'), CLOSE_WAIT_MS)
    await ended
    clearTimeout(timer)
  }
  const version = versionOf(answer.product)
  const name = `${program}, version ${version}`
  if (version < OLDEST_VERSION) {
    await close()
    throw new Error(
      `The browser is too old: ${name}. Update it to version ${OLDEST_VERSION} or newer, or name another in LARKSPINE_BROWSER.`,
    )
  }
  return { name, connection, crashDumpsPath, timeZone, ended, close }
}

/** The product reads like "Chrome/126.0.6478.55". */
const versionOf = (product: string) => Number.parseInt(product.split('/')[1] ?? '', 10)

/** The end of its error output, which says why it ended. */
function lastWordsOf(child: ChildProcess): Promise<string> {
  let words = ''
  child.stderr?.on('data', chunk => {
    words = `${words}${chunk}`.slice(-1000)
  })
  return new Promise(resolve => {
    child.once('error', error => resolve(error.message))
    child.once('close', () => resolve(words.trim()))
  })
}

function endOf(child: ChildProcess): Promise<boolean> {
  return new Promise(resolve => {
    child.once('error', () => resolve(false))
    child.once('exit', (code, signal) => resolve(code === 0 || signal === 'SIGTERM'))
  })
}
