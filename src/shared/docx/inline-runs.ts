/*
 * Converts the inline nodes of a block into docx runs. Marks decide the look of a run, and the
 * caller's style fills in what they leave open. Text is cut at line breaks and tabs, which need
 * elements of their own, and a link wraps the finished runs. Drop caps use the same path with
 * their own size and position.
 */
import {
  ExternalHyperlink,
  type IRunOptions,
  type ParagraphChild,
  Tab,
  TextRun,
  UnderlineType,
} from 'docx'
import { isProgramPath } from '../content/entity-href'
import { getEntityMentionLabel } from '../content/entity-mentions'
import type { RichContentNode } from '../content/rich-content'
import { isSafeLink } from '../content/safe-link'
import { hasRightToLeftLetters } from '../typography/text-direction'
import {
  attrString,
  CODE_FONT,
  normalizeDocxFontFamily,
  parseColor,
  parseFontSize,
  shadingOf,
} from './values'

export type RunStyle = Pick<IRunOptions, 'font' | 'size' | 'bold' | 'position' | 'rightToLeft'>

/** Word's own default; a highlight without a colour is drawn in it. */
const DEFAULT_HIGHLIGHT = 'FFFF00'

export function processInlineContent(
  nodes: readonly RichContentNode[] = [],
  style: RunStyle = {},
): ParagraphChild[] {
  const runs = nodes.flatMap(node => toRuns(node, style))
  // An empty block still gets one run, so callers can rely on a first child.
  return runs.length > 0 ? runs : [new TextRun('')]
}

export const inlineText = (node: RichContentNode): string =>
  attrString(node.type === 'entityMention' ? getEntityMentionLabel(node.attrs) : node.text)

/** Word ignores a tab character inside a text element. */
const withTabs = (text: string) =>
  text.split('\t').flatMap((piece, index) => (index === 0 ? [piece] : [new Tab(), piece]))

/**
 * Calls itself for nodes with content, so nested paragraphs end up as one flat series of runs,
 * without a break between them.
 */
function toRuns(node: RichContentNode, style: RunStyle): ParagraphChild[] {
  if (node.type === 'hardBreak') return [new TextRun({ break: 1 })]
  // Older documents hold whole paragraphs in a summary.
  if (node.content) return node.content.flatMap(child => toRuns(child, style))
  const text = inlineText(node)
  if (!text) return []
  // A mark without attributes is stored as an empty object, so that `get` tells it from a missing
  // mark.
  const marks = new Map(node.marks?.map(({ type, attrs }) => [type, attrs ?? {}]))
  const href = attrString(marks.get('link')?.href)
  // A path within the program, or an address that `isSafeLink` rejects, leaves this empty: the
  // text stays, without a hyperlink or its style.
  const link = isProgramPath(href) || !isSafeLink(href) ? '' : href
  // In a right-to-left paragraph a run of Hebrew letters is marked so, and so is “12.”, which has
  // no letters at all; “Paris” is not.
  const options = {
    ...runProperties(marks, style),
    style: link ? 'Hyperlink' : undefined,
    // Word places the punctuation of a run by this, and would turn a run of Latin words round.
    rightToLeft:
      (style.rightToLeft && (hasRightToLeftLetters(text) || !/\p{L}/u.test(text))) || undefined,
  }
  // “a\n\nb” gives a, two breaks, b: the empty line between them adds no run of its own.
  const runs = text
    .split('\n')
    .flatMap((line, index) => [
      ...(index > 0 ? [new TextRun({ break: 1 })] : []),
      ...textRuns(line, options),
    ])
  return link ? [new ExternalHyperlink({ link, children: runs })] : runs
}

/** Among `children`, docx takes texts such as "CURRENT" for page number fields; `text` is safe. */
export const textRuns = (text: string, options: IRunOptions): TextRun[] =>
  withTabs(text)
    .filter(piece => piece !== '')
    .map(
      piece =>
        new TextRun({
          ...options,
          ...(typeof piece === 'string' ? { text: piece } : { children: [piece] }),
        }),
    )

function runProperties(
  marks: ReadonlyMap<string, Readonly<Record<string, unknown>>>,
  style: RunStyle,
): IRunOptions {
  // Without this mark the three values are undefined, and font and size fall back to the caller's
  // style.
  const { fontFamily, color, fontSize } = marks.get('textStyle') ?? {}
  const highlight = marks.get('highlight')
  // Undefined rather than false for a missing mark, as `??` would let false override a bold style
  // from the caller.
  const has = (name: string) => marks.has(name) || undefined
  // A font set on the text beats the caller's, and the code mark below beats both.
  const font = fontFamily ? normalizeDocxFontFamily(fontFamily) : style.font
  return {
    position: style.position,
    bold: has('bold') ?? style.bold,
    italics: has('italic'),
    underline: has('underline') && { type: UnderlineType.SINGLE },
    strike: has('strike'),
    subScript: has('subscript'),
    superScript: has('superscript'),
    font: has('code') ? CODE_FONT : font,
    color: parseColor(color),
    size: parseFontSize(fontSize) ?? style.size,
    shading:
      highlight && shadingOf(highlight.color ? parseColor(highlight.color) : DEFAULT_HIGHLIGHT),
  }
}
