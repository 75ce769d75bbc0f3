/*
 * Finds a type size at which the text fits and draws it run by run. Measuring and drawing use the
 * same font strings, so the widths that decided the line breaks also hold on the canvas. Words
 * arrive already ordered from left to right, and a pen position moves along each line.
 */
import type { SnippetParagraph, SnippetRun, SnippetStyle } from '../snippet-text'
import type { SnippetTheme } from '../snippet-theme'
import { type Column, fitSnippetText, spaceAfter, widthOfLine, wrapSnippet } from './wrap-snippet'

/**
 * Also used to load the fonts before drawing, so what is loaded is what is drawn.
 */
export const snippetRunFont = (family: string, size: number, { bold, italic }: SnippetStyle) =>
  `${italic ? 'italic ' : ''}${bold ? 700 : 500} ${size}px ${family}`

/** “Left” and “justify” start a line of Hebrew at the right. */
const SHARE_OF_ROOM_BEFORE = { left: 0, justify: 0, center: 0.5, right: 1 }
/** How far below the top of the line, in type sizes. */
const RULES = [
  ['underline', 0.88],
  ['strike', 0.48],
] as const

export function drawSnippetText(
  context: CanvasRenderingContext2D,
  paragraphs: readonly SnippetParagraph[],
  { fontFamily, textAlignment, textColor }: SnippetTheme,
  hyphenate: Column['hyphenate'],
): void {
  const { canvas } = context
  const columnAt = (size: number): Column => {
    // Wrapping measures the same words again and again, so widths are kept for as long as this
    // size is tried. The font is part of the key, since bold text has another width.
    const widths = new Map<string, number>()
    const measure = ({ text, style }: SnippetRun) => {
      const font = snippetRunFont(fontFamily, size, style)
      if (!widths.has(font + text)) {
        // Only set when something is really measured. Drawing can't rely on what is left here and
        // sets the font itself.
        context.font = font
        widths.set(font + text, context.measureText(text).width)
      }
      return widths.get(font + text)!
    }
    // Lines start at 16% of the width, so with 68% for the column both margins are equal: 160 to
    // 840 on a canvas of 1000.
    return { width: canvas.width * 0.68, measure, hyphenate }
  }
  const fitted = fitSnippetText(canvas, size => wrapSnippet(paragraphs, columnAt(size)))
  const { fontSize } = fitted
  const column = columnAt(fontSize)
  context.fillStyle = textColor
  context.textBaseline = 'top'
  context.textAlign = 'left'
  let y = Math.round((canvas.height - fitted.textHeight) / 2)
  // Draws at the current `y` and returns where the next run starts. The width can be given,
  // because a gap between words has no text to measure.
  const drawRun = (run: SnippetRun, x: number, width = column.measure(run)) => {
    context.font = snippetRunFont(fontFamily, fontSize, run.style)
    context.fillText(run.text, x, y)
    for (const [name, depth] of RULES) {
      if (run.style[name])
        context.fillRect(
          x,
          y + Math.round(fontSize * depth),
          width,
          Math.max(1, Math.round(fontSize * 0.06)),
        )
    }
    return x + width
  }
  for (const { words, endsParagraph, isRightToLeft } of fitted.lines) {
    context.direction = isRightToLeft ? 'rtl' : 'ltr'
    const room = column.width - widthOfLine(words, column)
    // The last line of a paragraph keeps its natural spacing. A single word has no gap to widen,
    // and the division below would be by zero.
    const isStretched = textAlignment === 'justify' && !endsParagraph && words.length > 1
    // With 60 to spare and four words, each of the three gaps grows by 20.
    const stretch = isStretched ? Math.max(0, room) / (words.length - 1) : 0
    const share = SHARE_OF_ROOM_BEFORE[textAlignment]
    let x = Math.round(canvas.width * 0.16) + room * (isRightToLeft ? share || 1 : share)
    for (const [at, word] of words.entries()) {
      for (const run of word) x = drawRun(run, x)
      // a rule goes on through the space only inside one run
      const { style } = word.at(-1)!
      // Styles are compared as objects, not by content: words cut from the same run share one.
      // After the last word there is no next style, so no rule sticks out at the end of the line.
      const gap = { text: '', style: words[at + 1]?.[0]?.style === style ? style : {} }
      x = drawRun(gap, x, spaceAfter(word, column) + stretch)
    }
    y += fitted.lineHeight + (endsParagraph ? fitted.paragraphGap : 0)
  }
}
