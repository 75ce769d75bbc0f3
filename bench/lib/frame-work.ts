import type { Page } from 'playwright-core'

/** `tts` is how long its thread had worked by then, in microseconds. */
type TraceEvent = { readonly name: string; readonly tts: number }

/**
 * What a page's main thread works in each frame while something is done, in milliseconds. The times are
 * the thread's own: other work of the machine doesn't count.
 */
export async function meterFrames(page: Page, act: () => Promise<unknown>): Promise<number[]> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['devtools.timeline'] })
  const stop = await page.evaluateHandle(markFrames)
  await passFrames(page, 2)
  await act()
  await passFrames(page, 2)
  await stop.evaluate(end => end())
  const trace: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const starts = trace.traceEvents
    .filter(({ name }) => name === 'TimeStamp')
    .map(({ tts }) => tts / 1000)
    .sort((a, b) => a - b)
  return starts.slice(1).map((start, at) => start - starts[at]!)
}

export const passFrames = (page: Page, count: number) =>
  page.evaluate(async frames => {
    for (let frame = 0; frame < frames; frame += 1) await new Promise(requestAnimationFrame)
  }, count)

/** Runs in the page. Returns a function that ends it. */
function markFrames() {
  let request = requestAnimationFrame(function onFrame() {
    console.timeStamp()
    request = requestAnimationFrame(onFrame)
  })
  return () => cancelAnimationFrame(request)
}
