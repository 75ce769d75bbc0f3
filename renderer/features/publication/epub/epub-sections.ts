import { isAutomaticManuscriptEmptySpaceEntryId } from '@shared/manuscript/vocabulary'
import { renderContent } from '../html/content-html'
import { renderPart } from '../html/part-html'
import { entryAnchorId } from '../model/entry-anchor'
import type { ManuscriptExportModel } from '../model/export-model'
import { type ManuscriptPart, textBlock } from '../model/merged-document'
import { collectTocEntries } from '../model/publication-entries'

export type EpubSection = {
  readonly title: string
  /** Within the folder `text`. */
  readonly fileName: string
  readonly content: HTMLElement
}

export type EpubText = {
  readonly sections: readonly EpubSection[]
  /** The reading system's own contents. */
  readonly navigation: readonly { readonly label: string; readonly href: string }[]
}

const fileNameOf = (index: number) => `section-${String(index + 1).padStart(3, '0')}.xhtml`

/** One file for each chapter, and after each page break: many reading systems begin a new page only there. */
export function buildManuscriptEpubSections(model: ManuscriptExportModel): EpubText {
  const files = divideIntoFiles(model)
  const fileNames = new Map(
    files.flatMap((file, index) =>
      file.map(({ entry }) => [String(entry.entryId), fileNameOf(index)]),
    ),
  )
  const fileOf = (entryId: string) => fileNames.get(entryId) ?? ''
  const sections = files.map((file, index): EpubSection => {
    const titled = file.find(({ entry }) => entry.title !== undefined)
    return {
      title: titled?.entry.title ?? model.title,
      fileName: fileNameOf(index),
      content: renderFile(file, fileOf),
    }
  })
  const navigation = collectTocEntries(model.parts.map(({ entry }) => entry)).map(
    ({ title, targetEntryId }) => ({
      label: title,
      href: `${fileOf(targetEntryId)}#${entryAnchorId(targetEntryId)}`,
    }),
  )
  return { sections: sections.length > 0 ? sections : [titlePage(model)], navigation }
}

const titlePage = ({ title }: ManuscriptExportModel): EpubSection => ({
  title,
  fileName: fileNameOf(0),
  content: renderContent([textBlock('heading', title, { level: 1 })]),
})

function renderFile(file: readonly ManuscriptPart[], fileOf: (entryId: string) => string) {
  const content = renderContent([])
  for (const part of file) {
    if (part.entry.type === 'separator') content.insertAdjacentHTML('beforeend', '<p><br></p>')
    else content.append(...renderPart(part, fileOf).childNodes)
  }
  return content
}

function divideIntoFiles({ parts, sections }: ManuscriptExportModel): ManuscriptPart[][] {
  const files: ManuscriptPart[][] = []
  let spaces: ManuscriptPart[] = []
  for (const part of parts.filter(isShown)) {
    if (part.entry.type === 'separator') {
      spaces.push(part)
      continue
    }
    const file = files.at(-1)
    const last = file?.at(-1)
    const isBroken = spaces.some(({ entry }) => entry.type === 'separator' && entry.pageBreak)
    const runsOn =
      last && !isBroken && !beginsChapter(part, last) && !startsSectionPage(sections, last, part)
    if (runsOn) file?.push(...spaces, part)
    else files.push([part]) // on a page of its own, which needs no space above
    spaces = []
  }
  return files
}

const startsSectionPage = (
  sections: ManuscriptExportModel['sections'],
  before: ManuscriptPart,
  { entry: { sectionId } }: ManuscriptPart,
): boolean =>
  before.entry.sectionId !== sectionId &&
  sections.some(({ id, startRule }) => id === sectionId && startRule !== 'continuous')

/** A title stands above the chapter that follows it, as "Part One" does. */
const beginsChapter = ({ entry }: ManuscriptPart, last: ManuscriptPart) =>
  entry.title !== undefined && last.entry.type !== 'title'

/** Left out, since files replace automatic page breaks. */
const isShown = ({ entry, nodes }: ManuscriptPart) =>
  nodes.length > 0 && !isAutomaticManuscriptEmptySpaceEntryId(entry.entryId)
