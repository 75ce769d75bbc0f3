import type { DocumentInput } from '@word-layout/package/document-parts'
import type { MaybeElement, XmlElement } from '@word-layout/package/xml'
import type { OpenField } from './word-fields'
import type { Lists } from './word-lists'
import type { StyleReader, TextStyle } from './word-styles'
import type { Block } from './write-blocks'

/** What everything that reads text shares. Counters, open fields and notes change on the way. */
export type WordContext = Lists & {
  readonly file: DocumentInput
  readonly readStyle: StyleReader
  readonly openFields: OpenField[]
  readonly relationships: ReadonlyMap<string, { readonly path?: string; readonly target: string }>
  /** Returns the HTML of a reference to a note; nothing for one that is missing. */
  readonly addNote: (reference: XmlElement) => string | undefined
  readonly writePicture: (path: string) => string | undefined
  readonly readBlocks: (elements: readonly XmlElement[], context: WordContext) => readonly Block[]
}

/** What a paragraph has besides its words. */
export type Surroundings = {
  /** Each reads the text of a shape that is anchored in it. That comes after the words, and so do its notes. */
  readonly boxes: (() => readonly Block[])[]
  isRule?: boolean
  /** The table of contents in which it stands, or a part of it. */
  contents?: OpenField
  /** Whether words of the text stand beside the contents. */
  hasOwnWords?: boolean
}

/** Where an element stands in a paragraph. */
export type Place = {
  readonly context: WordContext
  readonly style: TextStyle
  readonly surroundings: Surroundings
  /** The opening tags of the formatting. */
  readonly marks: string
  readonly font?: string
  /** Returns letters as they are shown where that is in capitals, however they were typed. */
  readonly capitalize?: (text: string) => string
  /** The drawing around it. */
  readonly frame?: MaybeElement
}
