import { attributeOf, childValue, elements } from './word-elements'

/** The properties of a paragraph, but for those that it had before a tracked change. */
const PROPERTIES = /<w:pPr>(?:(?!<w:pPrChange|<\/w:pPr>).)*/gs

/** Within the properties of a paragraph, its style and direction stand before its side. */
const SIDE = /(<w:pPr>(?:(?!<\/?w:pPr>).)*?<w:jc w:val=")(left|right|end)"/gs

/** The value tells that it is off. */
const DIRECTION = /<w:bidi(?: w:val="(?:(0|false|off)|\w+)")?\/>/

/**
 * Word calls the side on which a paragraph begins its left one, also where that is the right. Returns a function
 * that gives each side in a part of the file its usual name, and writes down those that come from a style, as of
 * a signature: Mammoth passes on only a paragraph's own.
 */
export function sideReader(stylesXml: string): (xml: string) => string {
  const styles = new Map(
    elements(stylesXml, 'style').map(xml => [attributeOf(xml, 'styleId'), xml]),
  )
  const isOfParagraphs = (xml: string) => /^<w:style [^>]*w:type="paragraph"/.test(xml)
  const standard = [...styles.values()].find(
    xml => isOfParagraphs(xml) && /^<w:style [^>]*w:default="(1|true)"/.test(xml),
  )
  const defaults = elements(stylesXml, 'pPrDefault')[0] ?? ''

  /** The properties of a paragraph, and those that it has from its styles. */
  function withInherited(properties: string): readonly string[] {
    const styleId = childValue(properties, 'pStyle')
    const found = [properties]
    let style = styleId ? styles.get(styleId) : standard
    while (style && !found.includes(style)) {
      found.push(style)
      style = styles.get(childValue(style, 'basedOn') ?? '')
    }
    return [...found, defaults]
  }

  function isRightToLeft(properties: string): boolean {
    const direction = withInherited(properties).find(xml => DIRECTION.test(xml))
    return direction !== undefined && !DIRECTION.exec(direction)?.[1]
  }

  function withOwnSide(properties: string): string {
    const side = withInherited(properties)
      .map(xml => childValue(xml, 'jc'))
      .find(Boolean)
    const isOwn = properties.includes('<w:jc ')
    return !isOwn && /^(center|right|end)$/.test(side ?? '')
      ? `${properties}<w:jc w:val="${side}"/>`
      : properties
  }

  return xml =>
    xml
      .replace(PROPERTIES, withOwnSide)
      .replace(SIDE, (all, before, side) =>
        isRightToLeft(before) ? `${before}${side === 'left' ? 'start' : 'left'}"` : all,
      )
}
