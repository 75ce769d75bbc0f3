import type { FontSource, PageNumbersReply, PageNumbersRequest } from './page-numbers-request'

/** Far beyond what any book needs. A Word file without numbers is better than none. */
const ESTIMATE_TIMEOUT_MS = 120_000

/** Lays a Word file out in a worker, since a novel takes a second or more. */
export async function estimatePageNumbers(
  file: Uint8Array,
  language: string,
): Promise<ReadonlyMap<string, string>> {
  const worker = new Worker(new URL('./page-numbers.worker.ts', import.meta.url), {
    type: 'module',
  })
  let timer: number | undefined
  try {
    const reply = await new Promise<PageNumbersReply>(resolve => {
      timer = window.setTimeout(resolve, ESTIMATE_TIMEOUT_MS, { error: 'The layout took too long' })
      worker.onmessage = ({ data }) => resolve(data)
      worker.onerror = ({ message }) =>
        resolve({ error: message || 'The layout could not be loaded' })
      worker.postMessage({ file, fonts: pageFontSources(), language } satisfies PageNumbersRequest)
    })
    if ('error' in reply) throw new Error(reply.error)
    return reply.bookmarks
  } finally {
    clearTimeout(timer)
    worker.terminate()
  }
}

const pageFontSources = (): FontSource[] =>
  [...document.styleSheets].flatMap(sheet =>
    [...sheet.cssRules]
      .filter(rule => rule instanceof CSSFontFaceRule)
      .map(rule => sourceOf(rule, sheet.href ?? document.baseURI)),
  )

function sourceOf({ style }: CSSFontFaceRule, base: string): FontSource {
  const value = (name: string) => style.getPropertyValue(name) || undefined
  return {
    family: style.getPropertyValue('font-family').replace(/^"|"$/g, ''),
    source: style
      .getPropertyValue('src')
      .replace(/url\("([^"]+)"\)/g, (_, url) => `url("${new URL(url, base)}")`),
    descriptors: {
      weight: value('font-weight'),
      style: value('font-style'),
      unicodeRange: value('unicode-range'),
    },
  }
}
