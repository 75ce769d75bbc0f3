/*
 * Reads the content of a paragraph into a flat list of items, in which a plain string is a reason
 * why something isn't supported. readRuns goes through the elements and hands runs to readRun,
 * which settles the font once and reads the children with it. A field can span runs and
 * paragraphs, so its progress is kept in `context.openFields`, innermost last: from `instruction`
 * to `result` to `storedResult`, and on to `replacedResult` if readField gives something in its
 * place. Elements must therefore be read once, in document order.
 */
import { marker } from '../markers'
import { measureEquation } from '../math/measure-equation'
import { type RunFont, sizeOf } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  descendants,
  type MaybeElement,
  type XmlElement,
} from '../package/xml'
import { isReason } from '../utils'
import { boundText } from './content-controls'
import type { Items, ReadContext } from './context'
import { readDrawing } from './drawings'
import { readField } from './fields'
import { mergeFonts, readRunFont } from './properties'
import { styleChain } from './styles'
import { readVmlPicture } from './vml'

/** Elements whose children are read as if they stood in their place. Deleted text is not among them. */
const WRAPPERS = new Set([
  'w:hyperlink',
  'w:ins',
  'w:moveTo',
  'w:smartTag',
  'w:customXml',
  'w:sdtContent',
  'w:dir',
  'w:bdo',
])

/** Reads the content of a paragraph. `defaults` is the font that its style gives. */
export function readRuns(
  elements: readonly XmlElement[],
  defaults: RunFont,
  context: ReadContext,
): Items {
  return elements.flatMap((element): Items => {
    if (WRAPPERS.has(element.name)) return readRuns(element.children, defaults, context)
    switch (element.name) {
      case 'w:r':
        return readRun(element, defaults, context)
      case 'w:bookmarkStart':
        return [readBookmark(element, context)]
      case 'w:fldSimple':
        return readSimpleField(element, defaults, context)
      case 'w:sdt':
        return readContentControl(element, defaults, context)
      case 'm:oMath':
        return [readEquation(element, false, defaults, context)]
      case 'm:oMathPara':
        return childrenNamed(element, 'm:oMath').map(each =>
          readEquation(each, true, defaults, context),
        )
      // Deleted and moved-away content ends up here, like the paragraph's properties, and leaves
      // nothing behind.
      default:
        return []
    }
  })
}

export function readBookmark(
  { attributes: { 'w:name': name = '' } }: XmlElement,
  context: ReadContext,
) {
  context.bookmarks.add(name)
  return marker(name)
}

export function resolveFont(
  properties: MaybeElement,
  defaults: RunFont,
  { styles }: Pick<ReadContext, 'styles'>,
): RunFont {
  if (!properties) return defaults
  const styled = mergeFonts(styleChain(styles, childValue(properties, 'w:rStyle')))
  // Later spreads win: the font of the paragraph, then the character style with what it is based
  // on, then the run's own properties.
  return { ...defaults, ...styled, ...readRunFont(properties, styles.themeFonts) }
}

/**
 * If there is no run inside, the font is `defaults`.
 */
const firstRunFont = (element: XmlElement, defaults: RunFont, context: ReadContext) =>
  resolveFont(child(descendants(element, 'w:r')[0], 'w:rPr'), defaults, context)

function readSimpleField(field: XmlElement, defaults: RunFont, context: ReadContext): Items {
  const instruction = field.attributes['w:instr'] ?? ''
  // Only undefined leads to the stored content. An empty list from readField would count as a
  // replacement.
  return (
    readField(instruction, firstRunFont(field, defaults, context), context) ??
    readRuns(field.children, defaults, context)
  )
}

function readContentControl(control: XmlElement, defaults: RunFont, context: ReadContext): Items {
  const text = boundText(control, context.parts)
  // Without bound text, the children are read, and `w:sdtContent` among them is a wrapper that
  // leads on to the runs.
  if (text === undefined) return readRuns(control.children, defaults, context)
  return [{ type: 'text', text, font: firstRunFont(control, defaults, context) }]
}

function readEquation(
  element: XmlElement,
  display: boolean,
  font: RunFont,
  context: ReadContext,
): Items[number] {
  const measured = measureEquation([element], sizeOf(font), display, context.mathFont)
  return isReason(measured) ? measured : { type: 'equation', display, ...measured }
}

function readRun(run: XmlElement, defaults: RunFont, context: ReadContext): Items {
  const font = resolveFont(child(run, 'w:rPr'), defaults, context)
  return run.children.flatMap((element): Items => {
    // Properties aren't content, so they mustn't start the result of a field.
    if (element.name === 'w:rPr') return []
    if (element.name === 'w:fldChar') return readFieldCharacter(element, font, context)
    const field = context.openFields.at(-1)
    // An instruction can be split over several elements and runs, so it is put together piece by
    // piece.
    if (field && element.name === 'w:instrText') field.instruction += element.text
    // Has to come before isShown, as it can change the state of the field. If it returns items,
    // the field is now `replacedResult`, so the stored content that set it off is left out.
    const replacement = beginResult(font, context)
    return font.hidden || !isShown(context) ? replacement : readRunContent(element, font, context)
  })
}

/**
 * All open fields count, so a field nested in an instruction or in a replaced result shows nothing
 * either.
 */
const isShown = ({ openFields }: ReadContext) =>
  openFields.every(({ state }) => state === 'storedResult')

/** A field is read at the first content of its result, whose font it takes. */
function beginResult(font: RunFont, context: ReadContext): Items {
  const field = context.openFields.at(-1)
  if (field?.state !== 'result') return []
  // Set before isShown is asked, which would otherwise find this very field not shown. It also
  // means that a field is tried once: if its first content is hidden, the stored result stays.
  field.state = 'storedResult'
  const items =
    isShown(context) && !font.hidden ? readField(field.instruction, font, context) : undefined
  if (items) field.state = 'replacedResult'
  return items ?? []
}

function readFieldCharacter(element: XmlElement, font: RunFont, context: ReadContext): Items {
  const kind = element.attributes['w:fldCharType']
  const field = context.openFields.at(-1)
  // An end mark can come without a separator before it. The instruction is complete then too, and
  // beginResult below can still read the field.
  if (kind !== 'begin' && field?.state === 'instruction') field.state = 'result'
  if (kind === 'separate') return []
  // A nested `begin` is the first content of the outer field's result, so the outer field is
  // settled before the push. At an `end`, this reads a field whose result is empty, before the pop
  // removes it.
  const items = beginResult(font, context)
  if (kind === 'begin') context.openFields.push({ instruction: '', state: 'instruction' })
  else context.openFields.pop()
  return items
}

function readRunContent(element: XmlElement, font: RunFont, context: ReadContext): Items {
  const text = (characters: string): Items => [{ type: 'text', text: characters, font }]
  switch (element.name) {
    case 'w:t':
      // Only these four characters are trimmed. Unlike `trim`, this keeps non-breaking spaces at
      // the edges.
      return text(
        element.attributes['xml:space'] === 'preserve'
          ? element.text
          : element.text.replace(/^[ \t\r\n]+|[ \t\r\n]+$/g, ''),
      )
    case 'w:tab':
    case 'w:ptab':
      return [{ type: 'tab', font }]
    case 'w:br':
    case 'w:cr': {
      const type = element.attributes['w:type']
      // A `w:cr` or a `w:br` without a type is a line break, and so is one with a type other than
      // page or column.
      return [{ type: 'break', kind: type === 'page' || type === 'column' ? type : 'line', font }]
    }
    case 'w:noBreakHyphen':
      return text('\u2011')
    case 'w:softHyphen':
      return text('\u00ad')
    case 'w:sym':
      // The code is hexadecimal: 00B7 gives the character with code 183.
      return text(String.fromCharCode(Number.parseInt(element.attributes['w:char'] ?? '', 16)))
    case 'w:footnoteRef':
    case 'w:endnoteRef':
      // Outside a note there is no number, and the item has empty text.
      return text(context.noteNumber ?? '')
    case 'w:footnoteReference':
    case 'w:endnoteReference':
      return context.readNoteReference(element, font, context)
    case 'w:drawing':
      return readDrawing(element, font, context)
    case 'w:pict':
    case 'w:object':
      return readVmlPicture(element, font, context)
    case 'w:ruby':
      // The reason stands before the base text, which is read as usual. The phonetic text over it
      // is left out.
      return [
        'a phonetic guide over text',
        ...readRuns(child(element, 'w:rubyBase')?.children ?? [], font, context),
      ]
    default:
      return []
  }
}
