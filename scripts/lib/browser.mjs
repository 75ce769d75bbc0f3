import { existsSync, readFileSync } from 'node:fs'
import { findBrowser, findCommand } from '../../packages/desktop-shell/src/browser/find-browser.mjs'
import { installSystemPackages } from './packages.mjs'
import { giveUp, say } from './say.mjs'

/** Ubuntu has another name for it. */
const linuxPackage = () =>
  existsSync('/etc/os-release') && /^ID=ubuntu$/m.test(readFileSync('/etc/os-release', 'utf8'))
    ? 'chromium-browser'
    : 'chromium'

const howToInstall = {
  linux: `run: sudo apt-get install ${linuxPackage()}`,
  darwin: 'run: brew install --cask chromium',
  win32: 'run: winget install Google.Chrome',
}

/** Sees to it that there is a browser to draw the windows. */
export async function ensureBrowser() {
  if (findBrowser()) return
  if (process.env.LARKSPINE_BROWSER) {
    giveUp(`LARKSPINE_BROWSER names no program that can run: ${process.env.LARKSPINE_BROWSER}`)
  }
  await installSystemPackages([linuxPackage()])
  if (findBrowser()) return
  const command = howToInstall[process.platform] ?? 'install Chromium'
  giveUp(`a Chromium-family browser is needed to draw the windows; ${command}`)
}

/** Most desktops bring a program that asks for files and folders. Without one, the first run ends there. */
export async function ensureFileDialogs() {
  if (process.platform !== 'linux' || findCommand('zenity') || findCommand('kdialog')) return
  if (await installSystemPackages(['zenity'])) return
  say('files and folders cannot be chosen yet; run: sudo apt-get install zenity')
}

/** Windows need a screen to stand on. Says so before the program fails without one. */
export function ensureDisplay() {
  const { DISPLAY, WAYLAND_DISPLAY, LARKSPINE_E2E_HEADLESS } = process.env
  if (process.platform !== 'linux' || DISPLAY || WAYLAND_DISPLAY) return
  if (LARKSPINE_E2E_HEADLESS === '1') return
  giveUp(
    'there is no display to open a window on; start it on a desktop, or with: xvfb-run npm start',
  )
}
