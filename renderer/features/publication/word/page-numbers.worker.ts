/*
 * Estimates, off the main thread, on which pages the bookmarks of a finished Word file fall. A
 * request brings the file, the page's font sources and the language. The fonts have to be loaded
 * before the layout starts, since it measures text with them.
 */
import { measureNaturalWidth, prepareWithSegments } from '@chenglou/pretext'
import { loadHyphenator } from '@pages/foundation/texts/hyphenation'
import { messageOf } from '@shared/utils/message-of'
import { estimatePageNumbersWith } from '@word-layout/estimate-page-numbers'
import { preferBuiltInWidths } from '@word-layout/fonts/measurer'
import { measureWithTextLayout } from '@word-layout/fonts/text-layout-width'
import { fontNamesIn, openWordPackage } from '@word-layout/package/document-parts'
import type { FontSource, PageNumbersReply, PageNumbersRequest } from './page-numbers-request'

// A rejected estimate is turned into an error reply, so the page gets an answer either way and
// isn't left waiting.
addEventListener('message', async ({ data }: MessageEvent<PageNumbersRequest>) => {
  postMessage(
    await estimate(data).catch((error): PageNumbersReply => ({ error: messageOf(error) })),
  )
})

async function estimate({ file, fonts, language }: PageNumbersRequest): Promise<PageNumbersReply> {
  const input = openWordPackage(file)
  const used = fontNamesIn(input)
  // a font that fails to load is measured in its substitute, as a word processor would
  await Promise.allSettled(fonts.filter(({ family }) => used.has(family)).map(loadFont))
  const measureWidth = preferBuiltInWidths(
    measureWithTextLayout({ prepareWithSegments, measureNaturalWidth }),
  )
  const hyphenator = await loadHyphenator(language)
  const { bookmarks, stoppedAt } = estimatePageNumbersWith({
    measureWidth,
    guess: true,
    hyphenation: hyphenator.hyphenateWholeText,
  })(input)
  // A layout that stopped early counts as a failure, and the bookmarks found up to then are
  // dropped.
  return stoppedAt ? { error: `The layout stopped at ${stoppedAt}` } : { bookmarks }
}

async function loadFont({ family, source, descriptors }: FontSource): Promise<void> {
  const { fonts } = self as unknown as FontFaceSource
  fonts.add(await new FontFace(family, source, descriptors).load())
}
