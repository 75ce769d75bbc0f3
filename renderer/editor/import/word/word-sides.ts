import { childValue, elements } from './word-elements'
import { styleReader } from './word-styles'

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
  const readStyles = styleReader(stylesXml)
  const defaults = elements(stylesXml, 'pPrDefault')[0] ?? ''

  /** The properties of a paragraph, and those that it has from its styles. */
  const withInherited = (properties: string) => [
    properties,
    ...readStyles(childValue(properties, 'pStyle')),
    defaults,
  ]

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
