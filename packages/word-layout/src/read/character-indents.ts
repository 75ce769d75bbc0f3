/*
 * Turns spacing counted in hundredths of a line and indents counted in hundredths of a character
 * into points. Spacing comes first, as it applies even without character indents. The indents then
 * need the sizes of text, list number, paragraph mark and style, and mixtures that can't be
 * followed give a reason instead of a format.
 */
import {
  type DocumentGrid,
  type LayoutItem,
  type ParagraphFormat,
  type Reason,
  type RunFont,
  sizeOf,
} from '../model'

/** What a line counts as where no grid sets it. */
const DEFAULT_LINE_PITCH = 12

type Fonts = Readonly<{ items: readonly LayoutItem[]; markFont: RunFont; styleFont: RunFont }>

export const hasCharacterIndent = ({
  indentLeftChars,
  indentRightChars,
  firstLineChars,
}: ParagraphFormat) => Boolean(indentLeftChars || indentRightChars || firstLineChars)

/** Turns spacing in lines and indents in characters into points. */
export function resolveCharacterIndents(
  given: ParagraphFormat,
  fonts: Fonts,
  grid: DocumentGrid = {},
): ParagraphFormat | Reason {
  const format = resolveLineSpacing(given, grid.linePitch ?? DEFAULT_LINE_PITCH)
  if (!hasCharacterIndent(format)) return format
  const {
    indentLeftChars: left = 0,
    indentRightChars: right = 0,
    firstLineChars: first = 0,
  } = format
  const { textSize, numberSize, markSize, styleSize } = sizesOf(fonts)
  // Without a list number, the text's own size is compared with itself and passes.
  if (first && (numberSize ?? textSize) !== textSize) {
    return 'an indent in characters in a list whose number is another size than its text'
  }
  if (right && markSize !== styleSize) {
    return 'an indent in characters right of a paragraph whose mark is another size than its style'
  }
  if (first < 0 && !left && format.indentLeft)
    return 'an indent in characters hanging from a left indent in twips'
  // Without a grid, 200 at size 12 gives 24 points. A character pitch replaces the size
  // altogether; otherwise the grid's extra space is added to it.
  const points = (count: number, size: number) =>
    (count / 100) * (grid.characterPitch ?? size + (grid.characterSpace ?? 0))
  const firstLineIndent = first ? points(first, textSize) : format.firstLineIndent
  // A hanging first line is made up for on the left. At size 12, left 200 and first -100 give a
  // hang of 12 and a left indent of 24 + 12 = 36, so the first line starts at 24.
  const hanging = Math.max(0, -(firstLineIndent ?? 0))
  return {
    ...format,
    firstLineIndent,
    indentLeft: left || first < 0 ? points(left, styleSize) + hanging : format.indentLeft,
    indentRight: right ? points(right, markSize) : format.indentRight,
  }
}

function resolveLineSpacing(format: ParagraphFormat, linePitch: number): ParagraphFormat {
  // A count of zero leaves the spacing in points as given; 50 at a pitch of 12 replaces it with 6.
  const { spaceBeforeLines: before, spaceAfterLines: after } = format
  return {
    ...format,
    ...(before && { spaceBefore: (before / 100) * linePitch }),
    ...(after && { spaceAfter: (after / 100) * linePitch }),
  }
}

function sizesOf({ items, markFont, styleFont }: Fonts) {
  // Items that print nothing, such as empty text, don't decide a size.
  const fonts = items.flatMap(item =>
    (item.type === 'text' && item.text) ||
    item.type === 'pageReference' ||
    item.type === 'pageCount'
      ? [item.font]
      : [],
  )
  const number = fonts.find(font => font.listNumber === 'number')
  // The first font outside the list number counts; a paragraph without such text falls back to its
  // mark.
  return {
    textSize: sizeOf(fonts.find(font => !font.listNumber) ?? markFont),
    numberSize: number && sizeOf(number),
    markSize: sizeOf(markFont),
    styleSize: sizeOf(styleFont),
  }
}
