import { childValue, elements } from './word-elements'
import { styleReader } from './word-styles'

const EMPHASES = ['b', 'i']

/** Where a paragraph begins and ends, its style, and where a run begins, with its properties. */
const PARTS =
  /<w:p(?: [^<>]*[^/<>])?>|<\/w:p>|<w:pStyle w:val="([^"]*)"\/>|(<w:r(?: [^<>]*[^/<>])?>)(?:<w:rPr>(.*?)<\/w:rPr>|<w:rPr\/>)?/gs

const SIZE = /<w:sz w:val="(\d+)"/g
/** Without a size in any style, Word's words have this one, in half points. */
const STANDARD_SIZE = 20

/** Its name makes a heading; that it is bold is how headings look. */
const HEADING = /<w:name w:val="(?:heading|title)/i

/**
 * Returns a function that writes bold and italics of styles, as of a letter or of thoughts, into the words of a
 * part of the file: Mammoth passes on only what words have of their own. It also names small words above or
 * below the line, as Writer stores some, superscript or subscript.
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
    // with a size of their own, Writer adds that of the words beside them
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
        // most words of a novel: what follows would take long for all of them
        if (!properties && !ofParagraph.length) return part
        const wordStyle = childValue(properties, 'rStyle')
        const ofWords = wordStyle ? emphasesOf(wordStyle) : []
        // in a letter in italics, a word that is emphasised stands upright
        const added = EMPHASES.filter(
          name =>
            ofParagraph.includes(name) !== ofWords.includes(name) &&
            readSwitch(properties, name) === undefined,
        )
        const missing = added.map(name => `<w:${name}/>`).join('') + readScript(properties, styleId)
        if (!missing) return part
        return `${runStart}<w:rPr>${missing}${properties}</w:rPr>`
      }
      // behind it may stand the one from before a tracked change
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

/** Undefined leaves it to the styles. */
function readSwitch(properties: string, name: string): boolean | undefined {
  const [found, value = ''] = new RegExp(`<w:${name}(?: w:val="(\\w+)")?/>`).exec(properties) ?? []
  return found ? !/^(0|false|off)$/.test(value) : undefined
}
