import type { MathFont } from '../math/math-font'
import type {
  DocumentGrid,
  DocumentSettings,
  LayoutBlock,
  LayoutItem,
  Reason,
  RunFont,
} from '../model'
import type { DocumentParts } from '../package/document-parts'
import type { XmlElement } from '../package/xml'
import type { ListCounters, ListDefinition } from './numbering'
import type { Layer } from './properties'
import type { StyleSheet } from './styles'

/** What a reader of inline content yields: items, and reasons among them. */
export type Items = readonly (LayoutItem | Reason)[]

/** A field between its begin and end characters, which may lie in different paragraphs. */
export type OpenField = {
  instruction: string
  state: 'instruction' | 'result' | 'storedResult' | 'replacedResult'
}

/** Handed down while reading. Counters, bookmarks and open fields change on the way. */
export type ReadContext = Readonly<{
  parts: DocumentParts
  styles: StyleSheet
  settings: DocumentSettings
  lists: ReadonlyMap<string, ListDefinition>
  mathFont: MathFont
  counters: ListCounters
  bookmarks: Set<string>
  openFields: OpenField[]
  /** Formatting between the document's defaults and the paragraph's style: that of a table style. */
  layers: readonly Layer[]
  grid?: DocumentGrid
  cellGrid?: DocumentGrid
  inNote?: boolean
  inHeader?: boolean
  inCell?: boolean
  inTextBox?: boolean
  down?: boolean
  /** The number of the note that is being read. */
  noteNumber?: string
  newMarkerName: (kind: string) => string
  /** Cells, text boxes and notes hold blocks in their turn. */
  readBlocks: (elements: readonly XmlElement[], context: ReadContext) => LayoutBlock[]
  readNoteReference: (reference: XmlElement, font: RunFont, context: ReadContext) => Items
}>
