/** The kinds of file that a page may save through `saveExportFile`. */
export const EXPORT_FILE_TYPES = {
  markdown: { extension: '.md', filter: { name: 'Markdown', extensions: ['md'] } },
  docx: { extension: '.docx', filter: { name: 'Word document', extensions: ['docx'] } },
  html: { extension: '.html', filter: { name: 'HTML', extensions: ['html', 'htm'] } },
  theme: {
    extension: '.larkspine-theme.json',
    filter: { name: 'Larkspine theme', extensions: ['json'] },
  },
} as const

export type ExportFileKind = keyof typeof EXPORT_FILE_TYPES

export type ExportFile = {
  readonly kind: ExportFileKind
  /** The writer's title; it need not carry the extension. */
  readonly fileName: string
  readonly contents: string | Uint8Array
}
