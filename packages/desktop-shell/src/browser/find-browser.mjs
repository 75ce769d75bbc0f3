import { accessSync, constants } from 'node:fs'
import { homedir } from 'node:os'
import { delimiter, isAbsolute, join } from 'node:path'

// Plain JavaScript: the scripts look for a browser before anything is installed.

/** As Ubuntu brings it: it may only look into folders of its own, so any other goes first. */
export const SNAP = '/snap/bin/chromium'

/** @type {Partial<Record<NodeJS.Platform, () => string[]>>} */
const usualPlaces = {
  linux: () => [
    ...commandPaths('chromium').filter(path => path !== SNAP),
    ...commandPaths('google-chrome-stable'),
    ...commandPaths('google-chrome'),
    ...commandPaths('microsoft-edge-stable'),
    ...commandPaths('microsoft-edge'),
    '/opt/google/chrome/chrome',
    '/opt/microsoft/msedge/msedge',
    SNAP,
    ...commandPaths('chromium-browser'),
  ],
  darwin: () =>
    ['Chromium', 'Google Chrome', 'Microsoft Edge'].flatMap(name =>
      ['/Applications', join(homedir(), 'Applications')].map(folder =>
        join(folder, `${name}.app`, 'Contents', 'MacOS', name),
      ),
    ),
  win32: () =>
    [
      ['Chromium', 'Application', 'chrome.exe'],
      ['Google', 'Chrome', 'Application', 'chrome.exe'],
      ['Microsoft', 'Edge', 'Application', 'msedge.exe'],
    ].flatMap(path =>
      [process.env.LOCALAPPDATA, process.env.PROGRAMFILES, process.env['PROGRAMFILES(X86)']]
        .filter(folder => folder !== undefined)
        .map(folder => join(folder, ...path)),
    ),
}

/** @param {string} command */
function commandPaths(command) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .filter(Boolean)
    .map(folder => join(folder, command))
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/**
 * The program file of a command.
 *
 * @param {string} command
 */
export const findCommand = command => commandPaths(command).find(isProgram) ?? null

/**
 * The program file of the browser that draws the windows, or null when there is none. The setting
 * `LARKSPINE_BROWSER` goes before the usual places; it holds a path or the name of a command.
 *
 * @returns {string | null}
 */
export function findBrowser() {
  const wished = process.env.LARKSPINE_BROWSER
  if (wished && !isAbsolute(wished)) return findCommand(wished)
  if (wished) return isProgram(wished) ? wished : null
  return usualPlaces[process.platform]?.().find(isProgram) ?? null
}
