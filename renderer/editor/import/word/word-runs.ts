/*
 * Turns the elements inside a paragraph into pieces of text and HTML, choosing a reader by element
 * name and falling back to the element's children. What applies to everything below an element,
 * such as marks, font and frame, travels down in copies of the place. The context and the
 * surroundings are shared by those copies: open fields link one run to the next, and boxes, rules
 * and contents are reported to the surroundings instead of being returned. Runs must therefore be
 * read in document order.
 */
import { DIVIDER_PICTURE_NAME, ORNAMENT_PICTURE_NAME } from '@shared/content/divider'
import { escapeHtml } from '@shared/utils/escape-html'
import { readPart } from '@word-layout/package/document-parts'
import {
  child,
  childValue,
  descendants,
  toBoolean,
  type XmlElement,
} from '@word-layout/package/xml'
import { LINE_BREAK, PAGE_BREAK, type Pieces, words } from './pieces'
import type { Place } from './word-context'
import { contentsAround, isFieldPart, linkOf, openLink, readFieldPart } from './word-fields'
import { inAlphabet, readFormulaPart } from './word-formulas'
import { isSet, readColor, readMarks } from './word-marks'
import { readPicture } from './word-pictures'
import { readSign, replaceSigns } from './word-signs'

/**
 * An empty list means that the element is dealt with and shows nothing in the line; it does not
 * start the fallback to the children.
 */
type Reader = (element: XmlElement, place: Place) => Pieces

const nothing: Reader = () => []
const character =
  (text: string): Reader =>
  (_, { marks }) =>
    words(text, marks)
/**
 * The place has capitalize only within a run in capitals; other text stays as it is.
 */
const readText: Reader = ({ text }, { marks, font, capitalize }) => {
  const shown = replaceSigns(text, font)
  return words(capitalize?.(shown) ?? shown, marks)
}

/**
 * Built while the module loads, so function declarations can be named directly, but a const
 * defined further down, such as readDrawnText, has to be wrapped in an arrow function.
 */
const READERS: Readonly<Partial<Record<string, Reader>>> = {
  'w:pPr': nothing,
  'w:rPr': nothing,
  'w:del': nothing,
  'w:moveFrom': nothing,
  'w:r': readRun,
  'w:t': readText,
  'w:tab': character('\t'),
  'w:ptab': character('\t'),
  'w:noBreakHyphen': character('\u2011'),
  'w:softHyphen': character('\u00ad'),
  'w:cr': character(LINE_BREAK),
  'w:br': ({ attributes }, { marks }) =>
    words(/page|column/.test(attributes['w:type'] ?? '') ? PAGE_BREAK : LINE_BREAK, marks),
  'w:sym': (sign, { marks }) => words(readSign(sign), marks),
  'w:ruby': readReadingAid,
  'w:hyperlink': readLink,
  'w:footnoteReference': readNoteReference,
  'w:endnoteReference': readNoteReference,
  'm:r': (run, place) => inAlphabet(readRun(run, place), childValue(child(run, 'm:rPr'), 'm:scr')),
  'm:t': readText,
  'mc:AlternateContent': readAlternatives,
  'wp:inline': readFrame,
  'wp:anchor': readFrame,
  'pic:pic': (picture, place) => {
    // The embedded copy wins; the linked address counts only if r:embed is absent.
    const { 'r:link': link, 'r:embed': id = link } =
      descendants(picture, 'a:blip')[0]?.attributes ?? {}
    return readPicture(id, place)
  },
  'v:imagedata': ({ attributes: { 'r:href': link, 'r:id': id = link } }, place) =>
    readPicture(id, place),
  'v:rect': readShape,
  'v:shape': readShape,
  'v:group': readShape,
  // words drawn as a picture, as older versions of Word do it
  'v:textpath': ({ attributes }, place) => addLines([attributes.string ?? ''], place),
  'w:txbxContent': readBox,
  'w:p': readInnerBlock,
  'w:tbl': readInnerBlock,
  'a:txBody': (text, place) => readDrawnText(text, place),
  'dgm:relIds': readDiagram,
}

/** An unknown element is read as if its children stood in its place, so that no words are lost. */
export const readWords: Reader = (element, place) =>
  READERS[element.name]?.(element, place) ??
  readFormulaPart(element, part => readWords(part, place)) ??
  readContent(element, place)

/** The Turkish i keeps its dot. */
const capitalsOf = (language: string | undefined) => (text: string) =>
  language?.startsWith('tr') ? text.toLocaleUpperCase('tr') : text.toUpperCase()

export const readContent: Reader = ({ children }, place) =>
  children.flatMap(each => readWords(each, place))

function readRun(run: XmlElement, place: Place): Pieces {
  const { style, context, surroundings } = place
  const { openFields, readStyle } = context
  const properties = child(run, 'w:rPr')
  // Like bold, hiding is a toggle: set in both the paragraph's and the run's style, it cancels
  // out, unless the run itself decides.
  const isHidden = isSet('hidden', properties, style, readStyle)
  // Taken before the children are read, so the whole run gets the link of the fields open at its
  // start.
  const link = linkOf(openFields) + place.marks
  // A colour is read only where no link or other outer marks apply.
  const marks = link + readMarks(run, style, readStyle) + (link ? '' : readColor(run))
  const font = child(properties, 'w:rFonts')?.attributes['w:ascii']
  const language = child(properties, 'w:lang')?.attributes['w:val'] ?? style.language
  const isInCapitals = isSet('allCaps', properties, style, readStyle)
  const capitalize = isInCapitals ? capitalsOf(language) : undefined
  const inside = { ...place, marks, font, capitalize }
  const pieces = run.children.flatMap(each => {
    // Field parts are read even in a hidden run, before it is dropped, because later runs depend
    // on the open fields.
    const shown = isFieldPart(each) ? words(readFieldPart(each, openFields), marks) : undefined
    if (isHidden) return []
    // Looked up after the field part is read. Pieces that come before a field's result keep a
    // reference to that field.
    const field = openFields.find(({ isResult }) => !isResult)
    const pieces = shown ?? readWords(each, inside)
    return field ? pieces.map(piece => ({ ...piece, field })) : pieces
  })
  // Judged by the fields still open after the run. The first contents found stay, and a single run
  // with pieces outside any contents is enough to set hasOwnWords.
  const contents = contentsAround(openFields)
  surroundings.contents ??= contents
  surroundings.hasOwnWords ||= !contents && pieces.length > 0
  return pieces
}

/**
 * The reading follows its base in brackets: 漢 with かん becomes 漢(かん).
 */
function readReadingAid(ruby: XmlElement, place: Place): Pieces {
  const read = (name: string) =>
    (child(ruby, name)?.children ?? []).flatMap(each => readWords(each, place))
  const bracket = (sign: string) => words(sign, place.marks)
  return [...read('w:rubyBase'), ...bracket('('), ...read('w:rt'), ...bracket(')')]
}

/** Links within the text lead nowhere here. */
function readLink(link: XmlElement, place: Place): Pieces {
  const { 'r:id': id = '', 'w:anchor': anchor } = link.attributes
  const target = place.context.relationships.get(id)?.target
  if (!target || target.startsWith('#')) return readContent(link, place)
  // readRun puts these marks before its own, so the link encloses the formatting.
  return readContent(link, { ...place, marks: place.marks + openLink(target, anchor) })
}

function readNoteReference(reference: XmlElement, { context }: Place): Pieces {
  const html = context.addNote(reference)
  return html ? [{ text: '', marks: '', html }] : []
}

/** Older versions of Word read the fallback, and so do we, unless it shows nothing. */
function readAlternatives(alternatives: XmlElement, place: Place): Pieces {
  // Boxes return no pieces, so their number is compared too: if the fallback raises it from 2 to
  // 3, the choice is not read, or the same text would appear twice.
  const { boxes } = place.surroundings
  const count = boxes.length
  const [choice, fallback] = ['mc:Choice', 'mc:Fallback'].map(name => child(alternatives, name))
  const pieces = fallback ? readContent(fallback, place) : []
  return pieces.length > 0 || boxes.length > count || !choice ? pieces : readContent(choice, place)
}

/** The name of our own pictures of scene breaks and ornaments says what they stand for. */
function readFrame(frame: XmlElement, place: Place): Pieces {
  const name = child(frame, 'wp:docPr')?.attributes.name ?? ''
  // Other frames are passed down, since readPicture takes size, description and alignment from
  // them.
  if (!name.startsWith(DIVIDER_PICTURE_NAME) && !name.startsWith(ORNAMENT_PICTURE_NAME))
    return readContent(frame, { ...place, frame })
  return [{ text: '', marks: '', html: `<img name="${escapeHtml(name)}" />` }]
}

function readShape(shape: XmlElement, place: Place): Pieces {
  const { 'o:hr': isRule, style = '' } = shape.attributes
  if (!toBoolean(isRule))
    return readContent(
      shape,
      /position:\s*absolute/.test(style) ? { ...place, frame: shape } : place,
    )
  place.surroundings.isRule = true
  return []
}

function readBox({ children }: XmlElement, { context, surroundings }: Place): Pieces {
  // Stored as a function: the blocks are read only when it is called, not in the middle of the
  // paragraph's line.
  surroundings.boxes.push(() => context.readBlocks(children, context))
  return []
}

/** Some programs put blocks into a paragraph. */
function readInnerBlock(block: XmlElement, place: Place): Pieces {
  // Wrapped as its own only child, because readBox reads the children and would otherwise lose the
  // paragraph or table itself.
  return readBox({ ...block, children: [block] }, place)
}

/** The text of a shape from a presentation. */
const readDrawnText: Reader = (drawing, place) =>
  addLines(
    descendants(drawing, 'a:p').map(line =>
      descendants(line, 'a:t')
        .map(({ text }) => text)
        .join(''),
    ),
    place,
  )

/** The text of a diagram, such as a family tree, is in a part of its own. */
function readDiagram({ attributes }: XmlElement, place: Place): Pieces {
  const { file, relationships } = place.context
  const diagram = readPart(file, relationships.get(attributes['r:dm'] ?? '')?.path)
  return diagram ? readDrawnText(diagram, place) : []
}

function addLines(lines: readonly string[], { surroundings }: Place): Pieces {
  // Blank lines are left out: "Anna", " " and "Tom" give two paragraphs, each in a box of its own.
  const paragraphs = lines
    .filter(line => line.trim())
    .map(line => ({ tag: 'p', html: escapeHtml(line) }))
  surroundings.boxes.push(...paragraphs.map(each => () => [each]))
  return []
}
