import { importDocumentFile, splitImportedDocument } from '@pages/editor/import/import-document'
import { exportManuscript } from '@pages/features/publication/export-manuscript'
import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { doc, title } from '@shared/content/testing/documents'
import { DEFAULT_EDITOR_VIEW_PREFERENCES } from '@shared/preferences/editor-view-preferences'
import { type FileFormat, linesOf } from './chapter-lines'
import { writeRandomChapter } from './random-chapters'
import { type Random, seededRandom } from './soak'

/* Runs in a browser, whose parser reads the files. */

const BOOK = 'Tides'
const NAMES = ['Ebb', 'Flood', 'Slack water']
const DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

type ExportedFile =
  | { readonly kind: 'docx'; readonly contents: Uint8Array<ArrayBuffer> }
  | { readonly kind: 'markdown'; readonly contents: readonly (string | object)[] }

/** Exports a random book and imports the file. Returns the first place where both differ. */
async function findChange(seed: number, format: FileFormat): Promise<string | undefined> {
  const random = seededRandom(seed)
  const chapters = NAMES.map(name => {
    const document = doc(title(name), ...writeRandomChapter(random))
    // Parsing first gives the chapter in the form the schema writes, so the comparison does not
    // start from hand-built nodes.
    return parseRichContent(document).toJSON() as RichContentNode
  })
  const file = await exportBook(chapters, format, random)
  // a Markdown file begins with the title of the book
  const pieces = splitImportedDocument(await importDocumentFile(file, true), [2]).filter(
    ({ name }) => name !== BOOK,
  )
  const names = pieces.map(({ name }) => name).join()
  // This has to come before the loop: with the names equal there is a chapter for each piece,
  // which chapters[at]! relies on.
  if (names !== NAMES.join()) return `The chapters are called ${names}`
  for (const [at, { description }] of pieces.entries()) {
    parseRichContent(description)
    // The original still opens with its title, while the import hands the title back as the name
    // of the piece, so only this side drops its first block.
    const before = linesOf(chapters[at]!.content!.slice(1), format)
    const after = linesOf(description.content!, format)
    // The extra undefined catches lines that were added at the end. With 3 lines before and 4
    // after, index 3 compares undefined with the fourth line and is reported; with equal lengths
    // both sides are undefined there and findIndex gives -1.
    const place = [...before, undefined].findIndex((line, index) => line !== after[index])
    if (place >= 0 && (before[place] ?? after[place]) !== undefined)
      return `${before[place - 1]}\n${before[place]}\nbecame\n${after[place]}`
  }
  return undefined
}

async function exportBook(
  chapters: readonly RichContentNode[],
  format: FileFormat,
  random: Random,
): Promise<File> {
  // Only a placeholder: saveExportFile replaces it while exportManuscript is awaited below.
  let file = new File([], 'Tides.md')
  // a text centred by its design comes back centred by paragraph
  const design = {
    fontWeight: random.pick([400, 700]),
    titleFontWeight: random.pick([400, 700]),
    textAlignPreset: random.pick(['left', 'justify']),
    paragraphIndent: random.pick(['none', 'book', 'all']),
    paragraphSpacingPx: random.pick([0, 18]),
  }
  const { segmentAppearance } = DEFAULT_EDITOR_VIEW_PREFERENCES
  // This replaces window.api for the whole page, so one export has to finish before the next
  // begins.
  Object.assign(window, {
    api: {
      getManuscriptById: async () => ({
        name: BOOK,
        format: { config: { emptySpaceAfterSegments: random.integer(2) === 0 } },
        sections: [],
        entries: chapters.map((_, id) => ({ id, segmentId: id, type: 'segment', sectionId: 1 })),
      }),
      getManuscriptContent: async () =>
        chapters.map((chapter, segmentId) => ({
          segmentId,
          name: NAMES[segmentId],
          description: JSON.stringify(chapter),
        })),
      getSetup: async () => null,
      getSpellCheckLanguage: async () => 'en-GB',
      getProjectImages: async () => [],
      getCurrentNames: async () => ({ concept: {}, segment: {}, alias: {} }),
      getEditorViewPreferences: async () => ({
        segmentAppearance: { ...segmentAppearance, ...design },
      }),
      getCustomFonts: async () => [],
      findUnreadableImages: async () => [],
      readPublicationImageAsDataUrl: async () => DOT,
      saveExportFile: async (exported: ExportedFile) => {
        file = toFile(exported)
        return '/Tides'
      },
    },
  })
  await exportManuscript(format, 1, { includeCover: false })
  return file
}

/** The main process puts the pictures into a text. */
function toFile({ kind, contents }: ExportedFile): File {
  if (kind === 'docx') return new File([contents], 'Tides.docx')
  // A Markdown file arrives in pieces, where each piece that is not a string is a picture. All get
  // the same DOT, which does no harm because linesOf compares alignment and alt text, not the
  // source.
  const pieces = contents.map(piece => (typeof piece === 'string' ? piece : DOT))
  return new File(pieces, 'Tides.md')
}

Object.assign(window, { findChange })
