/**
 * The document as the layout sees it. Lengths are in points. A field that the document does not
 * set is absent, so that a later layer of formatting wins only where it has a value.
 */

/** A sentence that names a feature which the layout does not follow. */
export type Reason = string

export type LineSpacing =
  | { readonly rule: 'multiple'; readonly multiple: number }
  | { readonly rule: 'exact' | 'atLeast'; readonly height: number }

export type Border = {
  readonly style: string
  readonly width: number
  readonly space: number
  readonly shadow?: boolean
  /** Equal for borders that draw alike. */
  readonly key: string
}

export type TabStop = { readonly position: number; readonly alignment: string }

export type ParagraphFormat = Readonly<{
  indentLeft?: number
  indentRight?: number
  /** Negative for a hanging indent. */
  firstLineIndent?: number
  /** These five are in hundredths of a character or line, until `resolveCharacterIndents`. */
  indentLeftChars?: number
  indentRightChars?: number
  firstLineChars?: number
  spaceBeforeLines?: number
  spaceAfterLines?: number
  spaceBefore?: number
  spaceAfter?: number
  autoSpaceBefore?: boolean
  autoSpaceAfter?: boolean
  lineSpacing?: LineSpacing
  lineSpacingFrom?: readonly { readonly marker: string; readonly lineSpacing?: LineSpacing }[]
  keepNext?: boolean
  keepLines?: boolean
  pageBreakBefore?: boolean
  contextualSpacing?: boolean
  widowControl?: boolean
  snapToGrid?: boolean
  suppressAutoHyphens?: boolean
  wordWrap?: boolean
  kinsoku?: boolean
  alignment?: string
  rightToLeft?: boolean
  borderTop?: Border
  borderBottom?: Border
  borderBetween?: Border
  borderLeft?: Border
  borderRight?: Border
  borderBar?: Border
}>

export type RunFont = Readonly<{
  font?: string
  size?: number
  bold?: boolean
  italic?: boolean
  /** What `splitRunByFontSlot` uses in place of the four above for other scripts. */
  eastAsianFont?: string
  eastAsianLanguage?: string
  complexFont?: string
  complexSize?: number
  complexBold?: boolean
  complexItalic?: boolean
  hint?: string
  allCaps?: boolean
  smallCaps?: boolean
  hidden?: boolean
  characterSpacing?: number
  /** In percent. */
  scale?: number
  raise?: number
  /** Superscript or subscript: drawn smaller, on a line of the full size. */
  isScript?: boolean
  /** `room` is NaN for a style whose width is not known. */
  border?: { readonly style: string; readonly key: string; readonly room: number }
  emphasisMark?: string
  emphasis?: 'above' | 'below'
  numberForm?: string
  numberSpacing?: string
  stylisticSets?: boolean
  contextualAlternates?: boolean
  language?: string
  eastAsian?: boolean
  /** The size that sets the line's height, where the letters are drawn smaller. */
  lineSize?: number
  listNumber?: 'number' | 'separator'
}>

/** `number` is a name of the general formatting switch, as the field spells it. */
export type FieldFormat = { readonly number?: string; readonly capitals?: string }

type Field = { readonly font: RunFont; readonly format?: FieldFormat }

/** An item whose text the layout itself decides. `field` and `relative` name the field's marker. */
export type PageItem = Field &
  Readonly<
    | { type: 'pageReference'; bookmark: string; relative?: string; inNote?: boolean }
    | { type: 'pageCount'; scope: 'document' | 'section' }
    | { type: 'pageNumber'; field: string }
    | { type: 'sectionNumber'; field?: string }
  >

export type TextBoxItem = Readonly<{
  type: 'textBox'
  width: number
  textWidth: number
  room: number
  blocks: readonly LayoutBlock[]
  font: RunFont
  fixed?: { readonly height: number; readonly inner: number }
}>

export type LayoutItem =
  | PageItem
  | TextBoxItem
  | Readonly<
      | { type: 'text'; text: string; font: RunFont }
      | { type: 'tab'; font: RunFont }
      | { type: 'break'; kind: 'line' | 'column' | 'page'; font: RunFont }
      | { type: 'box'; width: number; height: number; font: RunFont; below?: number }
      | { type: 'equation'; width: number; ascent: number; descent: number; display: boolean }
      | { type: 'marker'; name: string }
      | { type: 'drawing'; drawing: FloatingDrawing }
    >

export type DocumentGrid = Readonly<{
  linePitch?: number
  characterSpace?: number
  characterPitch?: number
  /** In place of `characterPitch` where the columns differ in width. */
  characterRoom?: number
}>

export type ParagraphBorders = Readonly<{
  top: number
  bottom: number
  between: number
  betweenSpace: number
  /** Equal for paragraphs whose borders draw alike; `outline` leaves the between border out. */
  box: string
  outline: string
}>

export type LegacyNumber = { readonly space: number; readonly indent: number }

export type LayoutParagraph = Readonly<{
  type: 'paragraph'
  items: readonly LayoutItem[]
  format: ParagraphFormat
  tabStops: readonly TabStop[]
  markFont: RunFont
  style?: string
  hidden?: boolean
  list?: string
  listNumber?: { readonly text: string }
  numberAlignment?: 'center' | 'right'
  numberLegacy?: LegacyNumber
  borders?: ParagraphBorders
  grid?: DocumentGrid
  frame?: TextFrame
  heading?: { readonly level: number; readonly chapter?: string }
  sectionBreak?: boolean
  /** Left-out neighbours, which still count for contextual spacing. */
  hiddenBefore?: LayoutParagraph
  hiddenAfter?: LayoutParagraph
  leftOut?: { readonly before?: boolean; readonly after?: boolean }
  unsupported?: Reason
}>

export type TableCell = Readonly<{
  blocks: readonly LayoutBlock[]
  /** The first grid column, and how many the cell covers. */
  column: number
  span: number
  /** The width of its text, without the margins. */
  width: number
  /** What the cell asks for, margins included. */
  preferred?: { readonly width?: number; readonly share?: number }
  marginLeft: number
  marginRight: number
  marginTop: number
  marginBottom: number
  vertical?: boolean
  verticalMerge?: 'restart' | 'continue'
}>

export type TableRow = Readonly<{
  cells: readonly TableCell[]
  height?: { readonly rule: 'exact' | 'atLeast'; readonly value: number }
  borderTop: number
  borderBottom: number
  edgeTop: number
  edgeBottom: number
  header?: boolean
  cantSplit?: boolean
  breakBorder?: number
}>

export type LayoutTable = Readonly<{
  type: 'table'
  rows: readonly TableRow[]
  /** The widths of the grid's columns. */
  columns: readonly number[]
  /** Sized to its text. */
  fit?: boolean
  widen?: { readonly width?: number; readonly share?: number; readonly fixed?: boolean }
  borderLeft: number
  borderRight: number
  indent: number
  float?: FloatingDrawing
  anchored?: readonly LayoutItem[]
  unsupported?: Reason
  noGuess?: boolean
}>

export type LayoutBlock = LayoutParagraph | LayoutTable

export type Sides = Readonly<{ top: number; bottom: number; left: number; right: number }>

export type DrawingPosition = Readonly<{
  from: string
  offset?: number
  /** An offset as a fraction of what the drawing is placed against. */
  share?: number
  align?: string
  inColumns?: Reason
}>

export type RelativeSize = { readonly from: string; readonly share: number }

export type FloatingDrawing = Readonly<{
  wrap: 'square' | 'tight' | 'through' | 'topAndBottom'
  side: 'bothSides' | 'left' | 'right' | 'largest'
  width: number
  height: number
  relativeWidth?: RelativeSize
  relativeHeight?: RelativeSize
  effects: Sides
  distances: Sides
  horizontal: DrawingPosition
  vertical: DrawingPosition
  mayOverlap: boolean
  keptOnPage?: boolean
  frame?: Readonly<{
    blocks: readonly LayoutBlock[]
    inset: Sides
    fitsWidth: boolean
    heightRule: string
  }>
  table?: LayoutTable
}>

export type TextFrame = Readonly<{
  key: string
  width?: number
  height: number
  heightRule: string
  horizontal: DrawingPosition
  vertical: DrawingPosition
  wrap?: string
  across: number
  down: number
}>

export type Stories = Readonly<Partial<Record<string, readonly LayoutBlock[]>>>
export type Column = { readonly start: number; readonly width: number }

/** Where text runs down the page, size and margins are turned so that the layout still works downwards. */
export type LayoutSection = Readonly<{
  pageWidth: number
  pageHeight: number
  /** Negative: the text keeps this distance even from a taller header or footer. */
  marginTop: number
  marginBottom: number
  marginLeft: number
  marginRight: number
  gutter: number
  topGutter: number
  header: number
  footer: number
  /** By kind: "default", "first", "even". */
  headers: Stories
  footers: Stories
  titlePage?: boolean
  columns: readonly Column[]
  start: string
  firstNumber?: number
  numberFormat: string
  textRunsDown?: boolean
  footnotesBeneathText?: boolean
  noteColumns?: number
  grid?: DocumentGrid
  unsupported?: Reason
}>

export type BlockEntry = Readonly<{
  block: LayoutBlock
  section: number
  /** The index of the body element that the block comes from. */
  body?: number
  /** The note's index in `endnotes`, or -1 for the separator. */
  endnote?: number
}>

export type Note = { readonly number: string; readonly blocks: readonly LayoutBlock[] }

export type Separators = Readonly<{
  separator: readonly LayoutBlock[]
  continuation: readonly LayoutBlock[]
}>

export type DocumentSettings = Readonly<{
  defaultTabStop: number
  decimalSymbol?: string
  compatibilityMode: number
  evenAndOddHeaders?: boolean
  gutterAtTop?: boolean
  autoHyphenation?: boolean
  hyphenationZone: number
  /** Space after and space before add up; otherwise the larger one counts. */
  addsSpacing?: boolean
  endnotesAtSectionEnd?: boolean
}>

export type LayoutDocument = Readonly<{
  blocks: readonly BlockEntry[]
  sections: readonly LayoutSection[]
  settings: DocumentSettings
  /** By the name of the marker at the note's reference. */
  footnotes: ReadonlyMap<string, Note>
  endnotes: readonly Note[]
  footnoteSeparators: Separators
  endnoteSeparators: Separators
  bookmarks: ReadonlySet<string>
}>

export const DEFAULT_FONT_SIZE = 10
export const NO_SIDES: Sides = { top: 0, bottom: 0, left: 0, right: 0 }

/** Markers where the line spacing changes inside a joined paragraph begin with this. */
export const JOINED_SPACING = 'joined spacing'

export const sizeOf = (font: RunFont) => font.size ?? DEFAULT_FONT_SIZE
