import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { MouseEvent } from 'react'

/** The address of the clicked link of a `MarkdownContent`, as its text has it. */
export function markdownHrefAt({ target }: MouseEvent): string | undefined {
  const link = (target as Element).closest('a')
  return link?.dataset.href ?? link?.getAttribute('href') ?? undefined
}

/**
 * A click handler for the element around a `MarkdownContent`: scrolls to a heading, or opens an address
 * outside the program. No link may navigate by itself, since the page would be gone.
 */
export function followMarkdownLink(event: MouseEvent<HTMLElement>): void {
  const href = markdownHrefAt(event)
  if (!href) return
  event.preventDefault()
  if (href.startsWith('#')) {
    document.getElementById(href.slice(1))?.scrollIntoView({ block: 'start' })
  } else if (!href.startsWith('/')) {
    openExternalLink(href).then(
      isOpened => isOpened || toast.error(translate('editor.link.openFailed')),
    )
  }
}
