import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { safeStyleValue } from '@shared/content/schema/safe-style'
import { MONOSPACE_FONT_STACK, quoteFontFamilies } from '@shared/typography/font-names'
import { fontSizeToPx } from '@shared/typography/font-size'
import { withoutIllegalXmlCharacters } from '@shared/utils/xml-characters'

/** A stretch of text in one style. A hard break is a line feed. */
export type InlineRun = {
  readonly text: string
  /** The types of its marks. */
  readonly marks: readonly string[]
  readonly color?: string
  readonly backgroundColor?: string
  readonly fontFamily?: string
  readonly fontSizePx?: number
  readonly link?: string
}

export type Font = {
  readonly fontFamily: string
  readonly fontSizePx: number
  readonly fontWeight: number
  readonly isItalic?: boolean
  readonly letterSpacingPx: number
}

const DEFAULT_HIGHLIGHT = '#fff3a3'
const SCRIPT_SCALE = 0.75
const CODE_SCALE = 0.875

export function collectInlineRuns(node: RichContentNode): InlineRun[] {
  if (node.type === 'hardBreak') return [{ text: '\n', marks: [] }]
  if (node.content) return node.content.flatMap(collectInlineRuns)
  const text = withoutIllegalXmlCharacters(
    node.type === 'entityMention' ? getEntityMentionLabel(node.attrs) : (node.text ?? ''),
  )
  if (!text) return []
  if (!node.marks?.length) return [{ text, marks: [] }]
  const marks = new Map(node.marks.map(({ type, attrs }) => [type, attrs ?? {}]))
  const { color, fontFamily, fontSize } = marks.get('textStyle') ?? {}
  const highlight = marks.get('highlight')
  const href = marks.get('link')?.href
  return [
    {
      text,
      marks: [...marks.keys()],
      color: safeStyleValue(color) ?? undefined,
      backgroundColor: highlight && (safeStyleValue(highlight.color) ?? DEFAULT_HIGHLIGHT),
      fontFamily: toFontFamily(fontFamily),
      fontSizePx: fontSizeToPx(fontSize),
      link: typeof href === 'string' ? href : undefined,
    },
  ]
}

export const toFontFamily = (stored: unknown) =>
  quoteFontFamilies(safeStyleValue(stored) ?? '') || undefined

/** The font of a run within its block. Measuring and drawing both take it from here. */
export function runFont({ marks, fontFamily, fontSizePx }: InlineRun, block: Font): Font {
  const isCode = marks.includes('code')
  const isScript = marks.includes('subscript') || marks.includes('superscript')
  return {
    fontFamily: isCode ? MONOSPACE_FONT_STACK : (fontFamily ?? block.fontFamily),
    fontSizePx:
      (fontSizePx ?? block.fontSizePx) * (isScript ? SCRIPT_SCALE : 1) * (isCode ? CODE_SCALE : 1),
    fontWeight: marks.includes('bold') ? Math.max(700, block.fontWeight) : block.fontWeight,
    isItalic: marks.includes('italic'),
    letterSpacingPx: block.letterSpacingPx,
  }
}
