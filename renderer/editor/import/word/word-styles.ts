import { attributeOf, childValue, elements } from './word-elements'

/**
 * Returns a function that returns a style and those that it is based on, nearest first. Without an id, these are the
 * styles of an ordinary paragraph.
 */
export function styleReader(stylesXml: string): (id?: string) => readonly string[] {
  const styles = new Map(
    elements(stylesXml, 'style').map(xml => [attributeOf(xml, 'styleId'), xml]),
  )
  const isOfParagraphs = (xml: string) => /^<w:style [^>]*w:type="paragraph"/.test(xml)
  const standard = [...styles.values()].find(
    xml => isOfParagraphs(xml) && /^<w:style [^>]*w:default="(1|true)"/.test(xml),
  )
  return id => {
    const found: string[] = []
    let style = id ? styles.get(id) : standard
    while (style && !found.includes(style)) {
      found.push(style)
      style = styles.get(childValue(style, 'basedOn') ?? '')
    }
    return found
  }
}

/** Built-in styles, which are recognised by their name. */
const KNOWN_NAME = /^(heading \d|title|subtitle|toc .*|quote|intense quote|block text|quotations)$/i
const INHERITED_NAME = /^(heading|.*quot|block)/i
const PARAGRAPH_STYLE = /<w:style (?=[^>]*w:type="paragraph").*?<\/w:style>/gs
/** The outline levels that are headings. There are fewer here than in Word, and the last one is body text. */
const OUTLINE_LEVEL = /^[0-5]$/

/**
 * Renames custom styles, such as a "Chapter" based on "heading 1", to the heading or quotation that they are based
 * on, since those are recognised by name. A style may also be a heading by its outline level alone.
 */
export function nameOwnStyles(stylesXml: string): string {
  const readStyles = styleReader(stylesXml)
  return stylesXml.replace(PARAGRAPH_STYLE, xml => {
    const name = readStyles(attributeOf(xml, 'styleId')).map(readKnownName).find(Boolean)
    return name && INHERITED_NAME.test(name)
      ? xml.replace(/<w:name [^>]*>/, () => `<w:name w:val="${name}"/>`)
      : xml
  })
}

function readKnownName(styleXml: string): string | undefined {
  const name = childValue(styleXml, 'name')
  if (name && KNOWN_NAME.test(name)) return name
  const level = childValue(styleXml, 'outlineLvl') ?? ''
  return OUTLINE_LEVEL.test(level) ? `heading ${Number(level) + 1}` : undefined
}
