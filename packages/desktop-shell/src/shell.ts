/*
 * Builds the object through which a program controls its windows, requests, dialogs, printing and
 * its own start and end. Its functions share the lock on the user data folder, the mark that a
 * quit is under way, and what to launch at exit. `start` takes the lock before the server listens
 * and the windows start. A quit runs from `beforeQuit` through the closing of the windows to
 * `willQuit`, then closes the browsers and exits.
 */
import { spawn } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import { NO_BROWSER } from './browser/browser-process'
import { findBrowser } from './browser/find-browser.mjs'
import { createDialogs } from './dialogs/dialogs'
import { EventSource } from './events'
import { ExternalPages } from './external-pages'
import { type InstanceLock, takeInstanceLock } from './instance-lock'
import { printToPdf } from './print-to-pdf'
import { LoopbackServer } from './server/loopback-server'
import { system } from './system/system'
import type { Command, Page, RequestListener, Shell, ShellEvents, ShellOptions } from './types'
import { DisplayList } from './windows/display-list'
import { addressOf } from './windows/page'
import { WindowList } from './windows/window-list'

const QUIT_SIGNALS = ['SIGTERM', 'SIGINT', 'SIGHUP'] as const

export function createShell(options: ShellOptions): Shell {
  const events = new EventSource<ShellEvents>()
  const requests = new Map<string, RequestListener>()
  const displays = new DisplayList()
  const server = new LoopbackServer(resolve(options.pagesFolder))
  const userDataFolder = resolve(options.userDataFolder)
  const externalPages = new ExternalPages(options.name, userDataFolder)
  const windows = new WindowList({
    name: options.name,
    userDataFolder,
    server,
    requests,
    displays,
    // During a quit the last closed window leads on to `willQuit`; otherwise the program decides
    // what an empty list means.
    allClosed: () => (isQuitting ? endQuit() : events.emit('allWindowsClosed', undefined)),
    closeCancelled: () => {
      isQuitting = false
    },
  })
  let lock: InstanceLock | null = null
  // Stays true while `willQuit` is held, so a second start in that time leads to a relaunch. Only
  // a cancelled close resets it.
  let isQuitting = false
  let relaunch: (() => void) | null = null
  // Exit listeners must do their work synchronously, which starting a process allows. `exit` has
  // released the lock by then, so the new process can take it.
  process.once('exit', () => relaunch?.())

  const focusedWindow = () => windows.all.find(window => window.isFocused) ?? null

  async function start(): Promise<boolean> {
    lock = await takeInstanceLock(userDataFolder, answerSecondStart)
    if (lock === null) return false
    await server.listen()
    // `openWindow` waits for the same start, and reports its failure
    windows.start().catch(() => {})
    return true
  }

  /** While the last work is stored, no window is left to come forward: a new one opens after that. */
  function answerSecondStart(): void {
    // `??=` keeps a command that `relaunchOnExit` has already set.
    if (isQuitting) relaunch ??= startAgain
    else events.emit('secondInstance', undefined)
  }

  function quit(): void {
    isQuitting = true
    events.emit('beforeQuit', undefined)
    // Without windows nothing would report the last one closed, so the end is begun here.
    if (windows.isEmpty) endQuit()
    for (const window of windows.all) {
      // Looked at anew for each window: once a close has been cancelled, the remaining windows are
      // not asked.
      if (isQuitting) window.close()
    }
  }

  function endQuit(): void {
    let isHeld = false
    events.emit('willQuit', {
      hold: () => {
        isHeld = true
      },
    })
    // The mark is read right after the event, so a listener must call `hold` before it returns.
    // The end then waits for another `quit`.
    if (isHeld) return
    // A browser that fails to close does not keep the program from exiting.
    Promise.allSettled([windows.closeBrowser(), externalPages.close()]).then(() => exit(0))
  }

  function exit(code: number): void {
    lock?.release()
    process.exit(code)
  }

  return {
    on: (name, listener) => events.on(name, listener),
    start,
    whenReady: async () => void (await windows.start()),
    requests: { handle: (channel, listener) => void requests.set(channel, listener) },
    schemes: {
      serveFiles: (scheme, resolveFile) => {
        server.serveFiles(scheme, resolveFile)
        for (const { page } of windows.all) page.interceptRequests().catch(() => {})
      },
      httpUrlOf: url => server.addressOfFile(url),
    },
    dialogs: createDialogs(windows, server, displays),
    displays,
    get windows() {
      return windows.all
    },
    get focusedWindow() {
      return focusedWindow()
    },
    findMissing: () => (findBrowser() ? null : NO_BROWSER),
    showWithoutWindow: message => system.showError(options.name, message),
    windowOf: (page: Page) => windows.all.find(window => window.page === page) ?? null,
    openWindow: windowOptions =>
      windows.open(windowOptions, readFile(options.bridgeScript, 'utf8')),
    addressOf,
    openExternalPage: page =>
      externalPages.open(page, focusedWindow()?.bounds ?? displays.primary.workArea),
    printToPdf: (html, printOptions) => printToPdf(options.name, html, printOptions),
    openInSystem: system.open,
    showInFolder: system.showInFolder,
    moveToTrash: system.moveToTrash,
    quit,
    quitOnSignals: () => {
      // A listener replaces the signal's default of ending the process at once.
      for (const signal of QUIT_SIGNALS) process.on(signal, quit)
    },
    exit,
    relaunchOnExit: program => {
      relaunch = () => startAgain(program)
    },
    cancelRelaunch: () => {
      relaunch = null
    },
  }
}

/**
 * By default repeats this start: Node's own options first, then the script and its arguments.
 * `argv[0]` is skipped because it is the executable again.
 */
function startAgain(
  { command, args }: Command = {
    command: process.execPath,
    args: [...process.execArgv, ...process.argv.slice(1)],
  },
): void {
  spawn(command, args, { detached: true, stdio: 'inherit' }).unref()
}
