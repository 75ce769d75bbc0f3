/*
 * Reads the document-wide settings in one pass and fills in defaults, with lengths in points, so
 * that later steps need not look at the XML.
 */
import type { DocumentSettings } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  integer,
  type MaybeElement,
  onOff,
  twips,
} from '../package/xml'

/** What Word assumes for a file that names no mode: the rules of Word 2007. */
const DEFAULT_COMPATIBILITY_MODE = 12

export function readSettings(root: MaybeElement): DocumentSettings {
  const compatibility = child(root, 'w:compat')
  const mode = childrenNamed(compatibility, 'w:compatSetting').find(
    ({ attributes }) => attributes['w:name'] === 'compatibilityMode',
  )
  // A default tab stop of zero is replaced by 36 just like an absent one, since stops with no
  // distance between them would lead nowhere. A hyphenation zone of zero is kept.
  return {
    defaultTabStop: twips(child(root, 'w:defaultTabStop'), 'w:val') || 36,
    decimalSymbol: childValue(root, 'w:decimalSymbol'),
    compatibilityMode: integer(mode, 'w:val') ?? DEFAULT_COMPATIBILITY_MODE,
    evenAndOddHeaders: onOff(root, 'w:evenAndOddHeaders'),
    gutterAtTop: onOff(root, 'w:gutterAtTop'),
    autoHyphenation: onOff(root, 'w:autoHyphenation'),
    hyphenationZone: twips(child(root, 'w:hyphenationZone'), 'w:val') ?? 18,
    addsSpacing: onOff(compatibility, 'w:doNotUseHTMLParagraphAutoSpacing'),
    endnotesAtSectionEnd: childValue(child(root, 'w:endnotePr'), 'w:pos') === 'sectEnd',
  }
}
