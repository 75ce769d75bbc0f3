/** The kinds of file that a page may save through `saveExportFile`. */
export const EXPORT_FILE_TYPES = {
  markdown: { extension: '.md', filter: ['md'] },
  docx: { extension: '.docx', filter: ['docx'] },
  html: { extension: '.html', filter: ['html', 'htm'] },
  theme: { extension: '.larkspine-theme.json', filter: ['json'] },
} as const

export type ExportFileKind = keyof typeof EXPORT_FILE_TYPES

/** A text, or the stored URL of a picture that stands in the file as a data URL. */
export type ExportPiece = string | { readonly picture: string }

export type ExportFile = {
  readonly kind: ExportFileKind
  /** The writer's title; it need not carry the extension. */
  readonly fileName: string
  readonly contents: string | Uint8Array | readonly ExportPiece[]
}
