/*
 * Turns a snippet into a picture on a given canvas. Background, ornament, hyphenation and fonts
 * are loaded side by side; then the canvas is sized and painted from back to front. The last
 * background is remembered, so rendering again with the same one need not read it anew.
 */
import { readPublicationAsset } from '@pages/features/publication/assets/read-asset'
import { svgDataUrl } from '@pages/foundation/icons/svg-data-url'
import { loadHyphenator } from '@pages/foundation/texts/hyphenation'
import { recolorSvg, SHARE_DECORATIONS } from '../share-decorations'
import type { SnippetParagraph } from '../snippet-text'
import { SNIPPET_SIZE_PRESETS, type SnippetTheme } from '../snippet-theme'
import {
  drawSnippetBackgroundImage,
  drawSnippetDecoration,
  paintSnippetBackground,
} from './draw-backdrop'
import { drawSnippetText, snippetRunFont } from './draw-text'

export type Snippet = {
  readonly paragraphs: readonly SnippetParagraph[]
  readonly theme: SnippetTheme
  readonly backgroundImageUrl: string | null
  /** The language that words are broken by. */
  readonly language: string | undefined
}

/** Loads all resources first and then draws in one go, so that the canvas never shows half a snippet. */
export async function renderSnippetImage(
  canvas: HTMLCanvasElement,
  { paragraphs, theme, backgroundImageUrl, language }: Snippet,
  shouldContinue = () => true,
): Promise<void> {
  // An id that is not in the list gives no ornament and no error.
  const decoration = SHARE_DECORATIONS.find(({ id }) => id === theme.decorationId)
  const breaksWords = theme.textAlignment === 'justify' && theme.justifyBreakWords
  // The first three results are named; the fonts behind them are only waited for. If one of the
  // loads rejects, the whole call does, and the canvas has not been touched yet.
  const [background, ornament, hyphenator] = await Promise.all([
    backgroundImageUrl && theme.backgroundImageOpacity > 0
      ? loadBackground(backgroundImageUrl)
      : null,
    decoration && loadImage(svgDataUrl(recolorSvg(decoration.svg, theme.decorationColor))),
    breaksWords ? loadHyphenator(language) : null,
    // a canvas doesn't wait for fonts, but uses a fallback
    ...paragraphs
      .flat()
      .map(({ text, style }) =>
        document.fonts.load(snippetRunFont(theme.fontFamily, 16, style), text),
      ),
  ])
  // Asked after the last `await`. From here on nothing can come between, so a rendering that is no
  // longer wanted leaves the canvas as it was.
  if (!shouldContinue()) return
  // The preset's fields go onto the canvas itself. Setting the width or height of a canvas also
  // clears it and resets its context, so this must come before any drawing.
  const context = Object.assign(canvas, SNIPPET_SIZE_PRESETS[theme.sizePreset]).getContext('2d')
  if (!context) throw new Error('Canvas is not available')
  paintSnippetBackground(context, theme)
  if (background) drawSnippetBackgroundImage(context, background, theme)
  if (ornament) drawSnippetDecoration(context, ornament, theme)
  // Without a hyphenator this passes `undefined`, and then no word is broken.
  drawSnippetText(context, paragraphs, theme, hyphenator?.hyphenateWholeText)
}

async function loadImage(source: string) {
  const image = Object.assign(new Image(), { src: source })
  // Waits until the image can be drawn, and rejects if it can't be decoded.
  await image.decode()
  return image
}

/**
 * Holds the promise, not the finished image, so a second rendering can join a load that is still
 * running.
 */
let lastBackground: { readonly url: string; readonly image: Promise<HTMLImageElement> } | undefined

/** Read as data: a canvas with a picture from another origin cannot be saved. */
function loadBackground(url: string) {
  if (lastBackground?.url !== url) {
    const image = readPublicationAsset(url)
      .then(loadImage)
      .catch(cause => {
        // A failed load is forgotten, or each later rendering with this address would get the same
        // failure without a new try.
        lastBackground = undefined
        throw new Error(`Failed to load image: ${url}`, { cause })
      })
    lastBackground = { url, image }
  }
  return lastBackground.image
}
