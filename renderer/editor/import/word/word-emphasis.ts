import { childValue, elements } from './word-elements'
import { styleReader } from './word-styles'

/** Hidden words are set like emphasised ones. */
const EMPHASES = ['b', 'i', 'vanish']

/** Matches the start and end of a paragraph, its style, and the start of a run with its properties. */
const PARTS =
  /<w:p(?: [^<>]*[^/<>])?>|<\/w:p>|<w:pStyle w:val="([^"]*)"\/>|(<w:r(?: [^<>]*[^/<>])?>)(?:<w:rPr>(.*?)<\/w:rPr>|<w:rPr\/>)?/gs

const SIZE = /<w:sz w:val="(\d+)"/g
/** The font size if no style sets one, in half points. */
const STANDARD_SIZE = 20

/** Styles of headings. Their bold comes from being a heading. */
const HEADING = /<w:name w:val="(?:heading|title)/i

/**
 * Returns a function that copies bold and italics from styles to the runs of a part, since Mammoth only reads those
 * of the run itself. It also marks small raised or lowered text, as Writer stores some, as superscript or subscript.
 * @workaround mammoth 1.13.0
 */
export function emphasisReader(stylesXml: string): (xml: string) => string {
  const readStyles = styleReader(stylesXml)
  const defaults = elements(stylesXml, 'rPrDefault')[0] ?? ''
  const known = new Map<string, readonly string[]>()

  /** An empty id stands for an ordinary paragraph. */
  function emphasesOf(styleId: string): readonly string[] {
    const found = known.get(styleId) ?? readEmphases(readStyles(styleId))
    known.set(styleId, found)
    return found
  }

  /** In half points, the size of words in a paragraph of this style. */
  function sizeOf(styleId: string): number {
    const sizes = [...readStyles(styleId), defaults].map(style => childValue(style, 'sz'))
    return Number(sizes.find(Boolean) ?? STANDARD_SIZE)
  }

  function readScript(properties: string, styleId: string): string {
    const height = Number(childValue(properties, 'position') ?? 0)
    if (!height || properties.includes('<w:vertAlign ')) return ''
    // if runs have their own size, Writer also stores that of the text beside them
    const [size, full = sizeOf(styleId)] = Array.from(
      properties.matchAll(SIZE),
      ([, size]) => +size!,
    )
    if (!size || size >= full) return ''
    return `<w:vertAlign w:val="${height > 0 ? 'superscript' : 'subscript'}"/>`
  }

  return xml => {
    // a paragraph may hold a text box with others
    const openStyles: string[] = []
    return xml.replace(PARTS, (part, style?: string, runStart?: string, properties = '') => {
      if (runStart) {
        const styleId = openStyles.at(-1) ?? ''
        const ofParagraph = emphasesOf(styleId)
        // most runs of a novel end here; the rest would be slow for all of them
        if (!properties && !ofParagraph.length) return part
        const wordStyle = childValue(properties, 'rStyle')
        const ofWords = wordStyle ? emphasesOf(wordStyle) : []
        // emphasised words within italics are upright
        const added = EMPHASES.filter(
          name =>
            ofParagraph.includes(name) !== ofWords.includes(name) &&
            readSwitch(properties, name) === undefined,
        )
        const missing = added.map(name => `<w:${name}/>`).join('') + readScript(properties, styleId)
        if (!missing) return part
        return `${runStart}<w:rPr>${missing}${properties}</w:rPr>`
      }
      // a tracked change also stores the previous style, later in the element
      if (style !== undefined) openStyles[openStyles.length - 1] ||= style
      else if (part === '</w:p>') openStyles.pop()
      else openStyles.push('')
      return part
    })
  }
}

const readEmphases = (styles: readonly string[]) =>
  HEADING.test(styles[0] ?? '')
    ? []
    : EMPHASES.filter(name =>
        styles.map(style => readSwitch(style, name)).find(isOn => isOn !== undefined),
      )

/** Undefined if the run doesn't set it. */
function readSwitch(properties: string, name: string): boolean | undefined {
  const [found, value = ''] = new RegExp(`<w:${name}(?: w:val="(\\w+)")?/>`).exec(properties) ?? []
  return found ? !/^(0|false|off)$/.test(value) : undefined
}
