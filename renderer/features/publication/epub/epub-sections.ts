import { isAutomaticManuscriptEmptySpaceEntryId } from '@shared/manuscript/vocabulary'
import { renderContent } from '../html/content-html'
import { renderPart } from '../html/part-html'
import type { ManuscriptExportModel } from '../model/export-model'
import { type ManuscriptPart, textBlock } from '../model/merged-document'

export type EpubSection = {
  readonly label: string
  /** Within the folder `text`. */
  readonly fileName: string
  readonly content: HTMLElement
  /** The manuscript's own contents page, which the navigation leaves out. */
  readonly toc: boolean
}

const fileNameOf = (index: number) => `section-${String(index + 1).padStart(3, '0')}.xhtml`

/** A file for each segment. Titles and page breaks go with the segment that follows them. */
export function buildManuscriptEpubSections({
  parts,
  title,
}: ManuscriptExportModel): EpubSection[] {
  const groups = groupParts(parts.filter(isShown))
  if (groups.length === 0) {
    return [
      {
        label: title,
        fileName: fileNameOf(0),
        content: renderContent([textBlock('heading', title, { level: 1 })]),
        toc: false,
      },
    ]
  }
  const fileNames = new Map(
    groups.flatMap((group, index) =>
      group.map(({ entry }) => [String(entry.entryId), fileNameOf(index)]),
    ),
  )
  return groups.map((group, index) => {
    const content = renderContent([])
    for (const part of group) {
      if (part.entry.type === 'separator')
        content.insertAdjacentHTML('beforeend', '<div class="manuscript-page-break"></div>')
      else content.append(...renderPart(part, entryId => fileNames.get(entryId) ?? '').childNodes)
    }
    const named = group.map(({ entry }) => entry).findLast(entry => entry.type !== 'separator')
    return {
      label: named?.title || 'Untitled segment',
      fileName: fileNameOf(index),
      content,
      toc: named?.type === 'toc',
    }
  })
}

/** A reading system makes its own pages: of the separators only the writer's page breaks are kept. */
const isShown = ({ entry, nodes }: ManuscriptPart) =>
  entry.type === 'separator'
    ? entry.pageBreak && !isAutomaticManuscriptEmptySpaceEntryId(entry.entryId)
    : nodes.length > 0

function groupParts(parts: readonly ManuscriptPart[]): ManuscriptPart[][] {
  const groups: ManuscriptPart[][] = [[]]
  for (const part of parts) {
    const group = groups.at(-1)!
    // A file begins on a new page anyway.
    if (part.entry.type !== 'separator' || group.length > 0) group.push(part)
    if (part.entry.type === 'segment' || part.entry.type === 'toc') groups.push([])
  }
  return groups.filter(group => group.length > 0)
}
