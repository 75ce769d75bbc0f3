/*
 * Keeps a window's place in a JSON file and reads it back. Loading checks the shape of the file
 * and fits the saved bounds to the displays of the moment, with the saved display id and work area
 * as hints. Remembering listens to the window and the displays: changes are written after a pause,
 * a close is written at once, and a change of displays may move the window first. Each write takes
 * the window's place at the moment of writing, not at that of the event.
 */
import { readFileSync } from 'node:fs'
import type { Displays, Rectangle, ShellWindow, Size, WindowState } from '@desktop-shell'
import { writeFileAtomic, writeFileAtomicSync } from '@main/storage/atomic-write'
import { debugLogger } from '@main/utils/logger'
import { z } from 'zod'
import { fitBounds, isSameRectangle } from './window-bounds'

const WINDOW_STATE_WRITE_DEBOUNCE_MS = 200

const rectangleSchema = z.object({
  x: z.number(),
  y: z.number(),
  width: z.number(),
  height: z.number(),
})

const placementSchema = z.object({
  bounds: rectangleSchema,
  isMaximized: z.boolean(),
  isFullScreen: z.boolean(),
  displayId: z.number().optional(),
  displayWorkArea: rectangleSchema.optional(),
  displayScaleFactor: z.number().optional(),
})

type PersistedWindowState = z.output<typeof placementSchema>

export type WindowPlacement = { readonly bounds: Rectangle; readonly state: WindowState }

/** Where the window was when it was last seen; nothing when the file is missing or no use. */
export function loadWindowPlacement(
  file: string,
  displays: Displays,
  minSize: Size,
): WindowPlacement | null {
  const saved = readPlacement(file)
  if (!saved) return null
  // Full screen wins when both flags are set.
  const state = saved.isFullScreen ? 'fullScreen' : saved.isMaximized ? 'maximized' : 'normal'
  return { bounds: fitBounds(saved.bounds, displays, minSize, saved), state }
}

function readPlacement(file: string): PersistedWindowState | null {
  try {
    return placementSchema.parse(JSON.parse(readFileSync(file, 'utf8')))
  } catch {
    return null
  }
}

function currentPlacement(
  window: ShellWindow,
  displays: Displays,
  minSize: Size,
): PersistedWindowState {
  // The normal bounds, not the present ones, so a maximized window is saved with the size it goes
  // back to.
  const bounds = window.normalBounds
  const display = displays.matching(bounds)
  return {
    bounds: fitBounds(bounds, displays, minSize, {
      displayId: display.id,
      displayWorkArea: display.workArea,
    }),
    isMaximized: window.state === 'maximized',
    isFullScreen: window.state === 'fullScreen',
    displayId: display.id,
    displayWorkArea: display.workArea,
    displayScaleFactor: display.scaleFactor,
  }
}

/** Writes the window's place to the file whenever it has changed, and keeps it on a display. */
export function rememberWindowPlacement(
  window: ShellWindow,
  file: string,
  displays: Displays,
  minSize: Size,
): void {
  let timer: NodeJS.Timeout | undefined
  const serialize = () =>
    `${JSON.stringify(currentPlacement(window, displays, minSize), null, 2)}\n`
  const writeSoon = () => {
    // Each call starts the wait again, so a run of quick changes ends in one write, 200 ms after
    // the last.
    clearTimeout(timer)
    timer = setTimeout(
      () => writeFileAtomic(file, serialize()).catch(logFailure),
      WINDOW_STATE_WRITE_DEBOUNCE_MS,
    )
  }
  // Replaces a write that is still waiting, and is finished before the close listener returns.
  const writeNow = () => {
    clearTimeout(timer)
    try {
      writeFileAtomicSync(file, serialize())
    } catch (error) {
      logFailure(error)
    }
  }
  const moveOntoDisplay = () => {
    // A maximized or full-screen window isn't moved here, only saved.
    if (window.state === 'normal') {
      const fitted = fitBounds(window.bounds, displays, minSize)
      if (!isSameRectangle(fitted, window.bounds)) window.setBounds(fitted).catch(logFailure)
    }
    writeSoon()
  }

  window.on('changed', writeSoon)
  // also when the close is held afterwards: what follows may end the process
  window.on('close', writeNow)
  const stopWatching = displays.onChanged(moveOntoDisplay)
  window.on('closed', () => {
    // A write still waiting would read from a window that is gone.
    clearTimeout(timer)
    stopWatching()
  })
}

const logFailure = (error: unknown) =>
  debugLogger.system('warn', 'Failed to persist main window state', error)
