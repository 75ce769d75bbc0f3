import { child, childValue } from '@word-layout/package/xml'
import { mergeFonts, mergeFormats } from '@word-layout/read/properties'
import { type Style, type StyleSheet, styleChain } from '@word-layout/read/styles'
import { remember } from '@word-layout/utils'

/** What a style says about a paragraph or words. */
export type TextStyle = {
  /** That of Word's own style, also if a custom one is based on it. */
  readonly name: string
  readonly chain: readonly Style[]
  readonly bold?: boolean
  readonly italic?: boolean
  readonly allCaps?: boolean
  readonly hidden?: boolean
  /** That the words are written in, such as "tr-TR". */
  readonly language?: string
  /** In points. */
  readonly size: number
  /** Where it puts paragraphs, unless they start there anyway. */
  readonly side?: string
  readonly rightToLeft?: boolean
  readonly beginsPage?: boolean
  /** In points, as that below. */
  readonly spaceAbove: number
  readonly spaceBelow: number
}

export type StyleReader = (id: string | undefined) => TextStyle

/** Built-in styles, which are recognised by their name. */
const KNOWN_NAME = /^(heading \d|title|subtitle|toc .*|quote|intense quote|block text|quotations)$/i
const INHERITED_NAME = /^(heading|.*quot|block)/i
/** The outline levels that are headings. There are fewer here than in Word, and the last one is body text. */
const OUTLINE_LEVEL = /^[0-5]$/

/** The font size if no style sets one. */
const STANDARD_SIZE = 10

export function styleReader(sheet: StyleSheet): StyleReader {
  const known = new Map<string, TextStyle>()
  return (id = '') =>
    remember(known, id, () => {
      const chain = styleChain(sheet, id || sheet.defaultParagraphStyle)
      const name = nameOf(chain) ?? id.replace(/^Heading(?=\d$)/, 'heading ')
      const { bold, italic, allCaps, hidden, language, size } = mergeFonts(chain)
      const { alignment, rightToLeft, pageBreakBefore, spaceBefore, spaceAfter } = mergeFormats([
        sheet.defaults,
        ...chain,
      ])
      // the bold of headings comes from being a heading
      const emphasis = /^(heading|title)/i.test(name) ? {} : { bold, italic, allCaps, hidden }
      return {
        name,
        chain,
        ...emphasis,
        language: language ?? sheet.defaults.run.language,
        size: size ?? sheet.defaults.run.size ?? STANDARD_SIZE,
        side: /^(?:center|right|end)$/.test(alignment ?? '') ? alignment : undefined,
        rightToLeft,
        beginsPage: pageBreakBefore,
        spaceAbove: spaceBefore ?? 0,
        spaceBelow: spaceAfter ?? 0,
      }
    })
}

/** A custom style, such as a "Chapter" based on "heading 1", is the heading or quotation that it is based on. */
function nameOf(chain: readonly Style[]): string | undefined {
  const known = chain.map(readKnownName).findLast(Boolean)
  return known && INHERITED_NAME.test(known) ? known : chain.at(-1)?.name
}

/** A style may also be a heading by its outline level alone. */
function readKnownName({ name, element }: Style): string | undefined {
  if (KNOWN_NAME.test(name)) return name
  const level = childValue(child(element, 'w:pPr'), 'w:outlineLvl') ?? ''
  return OUTLINE_LEVEL.test(level) ? `heading ${Number(level) + 1}` : undefined
}
