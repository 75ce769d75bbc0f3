/*
 * Writes a page's life into the log, from its first load events to the exit of its process.
 * Console messages that carry the start-up prefix become start-up entries, and the last of them is
 * remembered so that the exit entry shows how far the page had come. It has to be attached before
 * the page loads, or the early events are missed.
 */
import type { Page } from '@desktop-shell'
import { debugLogger, markStartup } from '@main/utils/logger'

const startupPrefix = '[STARTUP] '

/** Puts into the log what happens in the page, which has no log of its own. */
export function logPageEvents(page: Page, name: string): void {
  // Taken once, when the listeners are attached, so after a reload the durations still count from
  // here.
  const startedAt = performance.now()
  const sinceStart = () => Math.round((performance.now() - startedAt) * 10) / 10
  let lastRendererStartupStep: string | null = null

  page.on('domReady', () =>
    markStartup(`${name} DOM ready`, { navigationDurationMs: sinceStart() }),
  )
  page.on('loadFinished', () =>
    markStartup(`${name} finished loading`, { navigationDurationMs: sinceStart() }),
  )
  page.on('firstPaint', () =>
    markStartup(`${name} first paint`, { navigationDurationMs: sinceStart() }),
  )
  page.on('loadFailed', failure =>
    debugLogger.system('error', `Failed to load ${name.toLowerCase()}`, failure),
  )
  page.on('bridgeFailed', ({ message }) =>
    debugLogger.system('error', `The bridge of the ${name.toLowerCase()} failed`, message),
  )
  page.on('consoleMessage', ({ level, text, place }) => {
    if (text.startsWith(startupPrefix)) {
      // `[STARTUP] Fonts ready` is remembered as `Fonts ready`, even when the logger drops the
      // info entry below.
      lastRendererStartupStep = text.slice(startupPrefix.length)
      debugLogger.info('startup', lastRendererStartupStep, { process: 'renderer' })
    } else if (level === 'error') debugLogger.error('renderer', text, place)
    else if (level === 'warning') debugLogger.warn('renderer', text)
  })
  page.on('gone', gone => {
    // A wished exit is only an info, which is kept in debug mode alone. Any other reason is logged
    // as an error and so is always kept.
    const wasWished = gone.reason === 'clean-exit' || gone.reason === 'killed'
    debugLogger.system(wasWished ? 'info' : 'error', `${name} renderer process exited`, {
      ...gone,
      lastRendererStartupStep,
      navigationDurationMs: sinceStart(),
    })
  })
}
