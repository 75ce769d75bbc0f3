import { childValue, elements } from './word-elements'
import { styleReader } from './word-styles'

/** The properties of a paragraph, without those from before a tracked change. */
const PROPERTIES = /<w:pPr>(?:(?!<w:pPrChange|<\/w:pPr>).)*/gs

/** The alignment of a paragraph. Its style and direction come before. */
const SIDE = /(<w:pPr>(?:(?!<\/?w:pPr>).)*?<w:jc w:val=")(left|right|end)"/gs

/** Captures a value that switches it off. */
const DIRECTION = /<w:bidi(?: w:val="(?:(0|false|off)|\w+)")?\/>/

/**
 * In right-to-left paragraphs, "left" means right in Word. Returns a function that corrects this in a part of the
 * file, and copies alignments from styles to paragraphs, since Mammoth only reads those of the paragraph itself.
 * @workaround mammoth 1.13.0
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
