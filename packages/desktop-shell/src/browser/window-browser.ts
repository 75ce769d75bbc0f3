import { join } from 'node:path'
import { ORIGIN } from '../server/loopback-server'
import { type BrowserProcess, startBrowser } from './browser-process'
import { profileIsFree } from './released-profile'
import { type HelperListener, WindowHelper } from './window-helper'

/** A browser that opens plain windows. It starts without any, and outlives the last. */
export type WindowBrowser = BrowserProcess & { readonly helper: WindowHelper }

type WindowBrowserOptions = {
  /** As task bars name and group its windows. */
  readonly name: string
  readonly profileFolder: string
  readonly switches?: readonly string[]
  readonly listener?: HelperListener
}

export async function startWindowBrowser({
  name,
  profileFolder,
  switches = [],
  listener = {},
}: WindowBrowserOptions): Promise<WindowBrowser> {
  await profileIsFree(profileFolder)
  const browser = await startBrowser(profileFolder, [
    `--class=${name}`,
    '--no-startup-window',
    '--enable-unsafe-extension-debugging',
    ...(process.env.LARKSPINE_E2E_HEADLESS === '1' ? HEADLESS : []),
    ...switches,
  ])
  try {
    return { ...browser, helper: await prepare(browser, profileFolder, listener) }
  } catch (error) {
    await browser.close()
    // the disk is at fault then, and not the browser
    if (error instanceof Error && 'syscall' in error) throw error
    const reason = (error as Error).message
    throw new Error(
      `The browser cannot open the program’s windows: ${browser.name}. Update it, or name another in LARKSPINE_BROWSER.\n${reason}`,
    )
  }
}

async function prepare(
  { connection }: BrowserProcess,
  profileFolder: string,
  listener: HelperListener,
): Promise<WindowHelper> {
  const [helper] = await Promise.all([
    WindowHelper.install(connection, join(profileFolder, 'Window helper'), listener),
    connection.browser.send('Target.setDiscoverTargets', { discover: true }),
    // Paste in a menu of the program reads the clipboard; the browser would ask the writer first
    connection.browser.send('Browser.setPermission', {
      permission: { name: 'clipboard-read' },
      setting: 'granted',
      origin: ORIGIN,
    }),
  ])
  return helper
}

/**
 * For tests: no window is shown, on a screen of a usual size. Nothing moves by itself, as a processor
 * that has to draw it would have little time left for the test.
 */
const HEADLESS = ['--headless=new', '--screen-info={1920x1080}', '--force-prefers-reduced-motion']
