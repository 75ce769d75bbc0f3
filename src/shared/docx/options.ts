import type { RichContentAttributes, RichContentNode } from '../content/rich-content'
import type { PrintedSection } from '../manuscript/running-texts'

/** Lengths are twips (15 a CSS pixel), font sizes half-points (1.5 a CSS pixel). */
export type DocxStyleTokens = {
  readonly baseStyle?: DocxFont & { readonly lineSpacing?: number }
  readonly titleStyle?: DocxFont
  readonly paragraphs?: {
    readonly firstLineIndentTwips?: number
    readonly spacingAfterTwips?: number
    readonly titleSpacingAfterTwips?: number
  }
  readonly page?: DocxPage
}

export type DocxFont = {
  /** A CSS font list. */
  readonly font?: string
  readonly sizeHalfPoints?: number
  readonly weight?: number
  readonly alignment?: string
}

export type DocxPage = {
  readonly widthTwips: number
  readonly heightTwips: number
  readonly marginTopTwips: number
  readonly marginRightTwips: number
  readonly marginBottomTwips: number
  readonly marginLeftTwips: number
  readonly headerTwips: number
  readonly footerTwips: number
}

export type DocxBlockTypography = {
  readonly fontFamily: string
  readonly fontSizePx: number
  readonly fontWeight: number
  readonly textAlign: string
  readonly lineHeightPx: number
  readonly spacingAfterPx: number
}

/** A PNG or JPEG, with its size in pixels. */
export type DocxPicture = {
  /** Not as a data URL: docx would list every single byte of it. */
  readonly data: Uint8Array
  readonly width: number
  readonly height: number
}

type Drawing = { readonly url: string; readonly aspectRatio: number }

/** Gets the packed file, and returns the page number of each bookmark as text. */
export type PageNumberEstimator = (file: Uint8Array) => Promise<ReadonlyMap<string, string>>

/** What only a page can provide comes in through these; the main process passes none of it. */
export type DocxOptions = {
  readonly title: string
  readonly author?: string
  /** Of the text, such as "en-GB". */
  readonly language?: string
  /** Has the word processor hyphenate the text. */
  readonly isHyphenated?: boolean
  readonly styleTokens?: DocxStyleTokens
  /** Of a book. Its blocks name theirs; without any, the file has one section and no running texts. */
  readonly sections?: readonly PrintedSection[]
  /** By an image's `src`, or the `url` that `decoration` or `divider` returns. */
  readonly images?: ReadonlyMap<string, DocxPicture>
  readonly missingImages?: 'error' | 'omit'
  readonly blockTypography?: (block: RichContentNode) => DocxBlockTypography | undefined
  readonly decoration?: (
    attributes: RichContentAttributes,
  ) => (Drawing & { readonly widthRatio: number }) | undefined
  readonly divider?: (attributes: RichContentAttributes) => Drawing | undefined
  readonly pageNumbers?: PageNumberEstimator
}
