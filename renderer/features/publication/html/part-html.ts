/*
 * Builds the elements of one manuscript part: its content, a class on its title, a list of links
 * for a table of contents, and the id that such links lead to.
 */
import { escapeHtml } from '@shared/utils/escape-html'
import { entryAnchorId } from '../model/entry-anchor'
import type { ManuscriptPart } from '../model/merged-document'
import { renderContent } from './content-html'

export const CONTENTS_CLASS = 'manuscript-export-contents'

export const TITLE_CLASSES = {
  title: 'manuscript-export-title',
  toc: 'manuscript-export-segment-title',
  segment: 'manuscript-export-segment-title',
}

/** A title, a segment or the contents as elements. `fileOf` is asked where an entry of the contents is. */
export function renderPart(
  { entry, nodes }: ManuscriptPart,
  fileOf: (entryId: string) => string,
): HTMLElement {
  // The rows of the contents are also among the nodes. They are left out here because the list
  // below is built from the entry itself, with links.
  const container = renderContent(
    nodes.filter(({ attrs }) => attrs?.manuscriptTocTargetEntryId === undefined),
  )
  // Without a title the first element is ordinary text and must not get the look of one.
  if (entry.type !== 'separator' && entry.title !== undefined)
    container.firstElementChild?.classList.add(TITLE_CLASSES[entry.type])
  if (entry.type === 'toc' && entry.entries.length > 0) {
    const rows = entry.entries.map(
      ({ targetEntryId, title }) =>
        `<li dir="auto"><a href="${fileOf(targetEntryId)}#${entryAnchorId(targetEntryId)}">${escapeHtml(title)}</a></li>`,
    )
    container.insertAdjacentHTML('beforeend', `<ol class="${CONTENTS_CLASS}">${rows.join('')}</ol>`)
  }
  // Set after the list is added, so that contents without other elements carry the id on the list.
  container.firstElementChild?.setAttribute('id', entryAnchorId(entry.entryId))
  return container
}
