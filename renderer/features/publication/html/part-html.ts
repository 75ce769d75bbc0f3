import { escapeHtml } from '@shared/utils/escape-html'
import type { ManuscriptPart } from '../model/merged-document'
import { renderContent } from './content-html'

export const CONTENTS_CLASS = 'manuscript-export-contents'

export const TITLE_CLASSES = {
  title: 'manuscript-export-title',
  toc: 'manuscript-export-segment-title',
  segment: 'manuscript-export-segment-title',
}

/** A title, a segment or the contents as elements. `hrefOf` tells where a row of the contents leads. */
export function renderPart(
  { entry, nodes }: ManuscriptPart,
  hrefOf: (entryId: string) => string,
): HTMLElement {
  const container = renderContent(entry.type === 'toc' ? nodes.slice(0, 1) : nodes)
  const hasTitle = entry.type !== 'separator' && (entry.type !== 'segment' || entry.showTitle)
  if (hasTitle) container.firstElementChild?.classList.add(TITLE_CLASSES[entry.type])
  if (entry.type === 'toc' && entry.entries.length > 0) {
    const rows = entry.entries.map(
      ({ targetEntryId, title }) =>
        `<li dir="auto"><a href="${hrefOf(targetEntryId)}">${escapeHtml(title)}</a></li>`,
    )
    container.insertAdjacentHTML('beforeend', `<ol class="${CONTENTS_CLASS}">${rows.join('')}</ol>`)
  }
  return container
}
