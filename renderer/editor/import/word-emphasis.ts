import { childValue } from './word-elements'
import { styleReader } from './word-styles'

const EMPHASES = ['b', 'i']

/** Where a paragraph begins and ends, its style, and where a run begins, with its properties. */
const PARTS =
  /<w:p(?: [^<>]*[^/<>])?>|<\/w:p>|<w:pStyle w:val="([^"]*)"\/>|(<w:r(?: [^<>]*[^/<>])?>)(?:<w:rPr>(.*?)<\/w:rPr>|<w:rPr\/>)?/gs

/** Its name makes a heading; that it is bold is how headings look. */
const HEADING = /<w:name w:val="(?:heading|title)/i

/**
 * Returns a function that writes bold and italics of styles, as of a letter or of thoughts, into the words of a
 * part of the file: Mammoth passes on only what words have of their own.
 */
export function emphasisReader(stylesXml: string): (xml: string) => string {
  const readStyles = styleReader(stylesXml)
  const known = new Map<string, readonly string[]>()

  /** An empty id stands for an ordinary paragraph. */
  function emphasesOf(styleId: string): readonly string[] {
    const found = known.get(styleId) ?? readEmphases(readStyles(styleId))
    known.set(styleId, found)
    return found
  }

  return xml => {
    // a paragraph may hold a text box with others
    const openStyles: string[] = []
    return xml.replace(PARTS, (part, style?: string, runStart?: string, properties = '') => {
      if (runStart) {
        const ofParagraph = emphasesOf(openStyles.at(-1) ?? '')
        const wordStyle = childValue(properties, 'rStyle')
        const ofWords = wordStyle ? emphasesOf(wordStyle) : []
        // in a letter in italics, a word that is emphasised stands upright
        const added = EMPHASES.filter(
          name =>
            ofParagraph.includes(name) !== ofWords.includes(name) &&
            readSwitch(properties, name) === undefined,
        )
        if (added.length === 0) return part
        const elements = added.map(name => `<w:${name}/>`).join('')
        return `${runStart}<w:rPr>${elements}${properties}</w:rPr>`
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
