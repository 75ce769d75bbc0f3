import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { MouseEvent } from 'react'

/**
 * A click handler for the element around a `MarkdownContent`. The page's route lives in the address
 * fragment, so no link may navigate by itself. Returns a path of the program for the caller to open.
 */
export function followMarkdownLink(event: MouseEvent<HTMLElement>): string | undefined {
  const href = (event.target as Element).closest('a[href]')?.getAttribute('href')
  if (!href) return undefined
  event.preventDefault()
  if (href.startsWith('/')) return href
  if (href.startsWith('#'))
    document.getElementById(href.slice(1))?.scrollIntoView({ block: 'start' })
  else
    openExternalLink(href).then(
      isOpened => isOpened || toast.error(translate('editor.link.openFailed')),
    )
  return undefined
}
