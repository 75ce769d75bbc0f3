/*
 * Holds the formats a manuscript can be exported to, with their icons. The types and both lists
 * are derived from that one object, so a format is added or removed there.
 */
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import Doc01Icon from '@hugeicons/core-free-icons/Doc01Icon'
import HtmlFile01Icon from '@hugeicons/core-free-icons/HtmlFile01Icon'
import Pdf01Icon from '@hugeicons/core-free-icons/Pdf01Icon'
import Txt01Icon from '@hugeicons/core-free-icons/Txt01Icon'

/** In the order of the menus. The names are those in the keys of their texts. */
export const EXPORT_FORMAT_ICONS = {
  Word: Doc01Icon,
  Pdf: Pdf01Icon,
  Html: HtmlFile01Icon,
  Epub: BookOpen01Icon,
  Markdown: Txt01Icon,
} as const

export type ExportFormat = keyof typeof EXPORT_FORMAT_ICONS
export type DocumentExportFormat = Exclude<ExportFormat, 'Epub'>

/**
 * Object.keys keeps the order of insertion for such names, but is typed as string[], hence the
 * cast.
 */
export const EXPORT_FORMATS = Object.keys(EXPORT_FORMAT_ICONS) as readonly ExportFormat[]
export const DOCUMENT_EXPORT_FORMATS = EXPORT_FORMATS.filter(
  (format): format is DocumentExportFormat => format !== 'Epub',
)
