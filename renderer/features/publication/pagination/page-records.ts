import type { Hyphenator } from '@pages/foundation/texts/hyphenation'
import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'
import type { SectionStartRule } from '@shared/manuscript/vocabulary'
import type { BlockStyle } from '../blocks/block-style'
import type { Font, InlineRun } from '../blocks/inline-runs'
import type {
  DecorationBlock,
  ImageBlock,
  RuleBlock,
  StructureBlock,
  TextBlock,
} from '../blocks/publication-blocks'

/* All lengths are CSS pixels; `y` counts from the top of the text column. */

export type TextLine = {
  readonly runs: readonly InlineRun[]
  readonly heightPx: number
  readonly indentPx: number
  /** The last line of a paragraph, one before a hard break, or one with few words: it is not justified. */
  readonly isClosed: boolean
}

export type DropCap = { readonly run: InlineRun; readonly dropPx: number; readonly gapPx: number }

/** The lines of a text block that stand on one page. */
export type TextFragment = {
  readonly kind: 'text'
  readonly block: TextBlock
  readonly style: BlockStyle
  readonly lines: readonly TextLine[]
  readonly dropCap?: DropCap
  readonly continuesOnNextPage: boolean
}

export type FragmentContent =
  | TextFragment
  | {
      readonly kind: 'structure'
      readonly block: StructureBlock
      readonly html: string
      readonly contentOffsetY: number
      /** The height of the table's head, which is repeated above this slice. */
      readonly headHeight: number
    }
  | { readonly kind: 'image'; readonly block: ImageBlock; readonly width: number }
  | { readonly kind: 'decoration'; readonly block: DecorationBlock; readonly width: number }
  | { readonly kind: 'rule'; readonly block: RuleBlock }
  | { readonly kind: 'space' }

export type PageFragment = FragmentContent & {
  readonly y: number
  readonly height: number
  /** On the first fragment of an entry only. */
  readonly entryId?: string
}

export type PublicationPage = {
  /** From 0; the cover is not counted. */
  readonly index: number
  readonly fragments: readonly PageFragment[]
  readonly sectionId?: number
  /** Put in so that the next section starts on its side. It shows no running texts. */
  readonly blank?: true
}

export type ImageSize = { readonly width: number; readonly height: number }

export type StructureMeasurement = {
  /** What stands between two offsets, and the table's head, at their places in the whole. */
  readonly htmlBetween: (from: number, to: number) => string
  readonly height: number
  /** Ascending offsets at which a page may end without cutting through a line. */
  readonly breaks: readonly number[]
  /** The rows at the top of a table that are repeated on each further page; 0 without any. */
  readonly headHeight: number
}

/** What needs a browser. */
export type Measurer = {
  /** At least one line; `widthOf` is asked with a line's index. */
  readonly breakLines: (
    runs: readonly InlineRun[],
    font: Font,
    widthOf: (line: number) => number,
    language: string,
  ) => Omit<TextLine, 'heightPx' | 'indentPx'>[]
  readonly widthOf: (run: InlineRun, font: Font) => number
  /** How far the letters reach below the baseline. */
  readonly descentOf: (run: InlineRun, font: Font) => number
  readonly measureStructure: (
    block: StructureBlock,
    context: PaginationContext,
  ) => StructureMeasurement
}

export type PaginationContext = {
  readonly contentWidth: number
  readonly contentHeight: number
  readonly style: PublicationDocumentStyle
  /** That of the text. */
  readonly language: string
  readonly hyphenator?: Hyphenator
  readonly imageSizes: ReadonlyMap<string, ImageSize>
  readonly sectionStartRules: ReadonlyMap<number, SectionStartRule>
  readonly measurer: Measurer
  /** Changes whenever the measurer would answer differently, as after a font has loaded. */
  readonly measurerVersion: number
}
