export const CUSTOM_FONT_FILE_EXTENSIONS = ['ttf', 'otf', 'woff', 'woff2'] as const

export type FontCategory = 'sans-serif' | 'serif' | 'monospace'

export type CustomFontFace = {
  readonly id: string
  readonly weight: number
  /** A variable font has all weights from `weight` to this one. */
  readonly maxWeight?: number
  readonly style: 'italic' | 'normal'
  /** The name of the file that the writer chose. */
  readonly fileName: string
  /** The program's copy of that file. */
  readonly filePath: string
  readonly format: (typeof CUSTOM_FONT_FILE_EXTENSIONS)[number]
  /** Where pages load the face from. Only in the list that they show, and only while the copy is there. */
  readonly url?: string
  /** Only in what exports receive, and only when the copy could be read. */
  readonly dataUrl?: string
}

/** A font family that the writer has added on this computer. */
export type CustomFont = {
  readonly id: string
  readonly family: string
  readonly category: FontCategory
  readonly createdAt: number
  readonly faces: readonly CustomFontFace[]
}
