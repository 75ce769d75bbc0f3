import { attributeOf, childValue, elements } from './word-elements'

/**
 * Returns a function that gives the style of this id and those that it is based on, the nearest first. Without an
 * id, these are the styles of an ordinary paragraph.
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
