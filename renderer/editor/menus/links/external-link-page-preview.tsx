import Globe02Icon from '@hugeicons/core-free-icons/Globe02Icon'
import { useExternalLinkPreview } from '@pages/foundation/data/external-links'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useState } from 'react'
import type { PreviewLink } from './preview-link'

type Props = { readonly link: Extract<PreviewLink, { readonly kind: 'external' }> }

/** What the page behind a link to the web says of itself. */
export function ExternalLinkPagePreview({ link }: Props) {
  const { data: page, isLoading } = useExternalLinkPreview(link.href)
  const [hasNoImage, setNoImage] = useState(false)
  const title = page?.title || link.title || page?.domain || link.href
  return (
    <div className="grid gap-2 p-3">
      <header className="flex items-center gap-2">
        {page?.faviconUrl ? (
          <img src={page.faviconUrl} alt="" loading="lazy" className="size-4 flex-none" />
        ) : (
          <LineIcon icon={Globe02Icon} className="flex-none" />
        )}
        <div className="min-w-0">
          <p className="truncate font-semibold">{title}</p>
          <p className="truncate text-xs text-muted-foreground">{link.href}</p>
        </div>
      </header>
      <div className="h-36 overflow-hidden rounded-md bg-muted">
        {page?.imageUrl && !hasNoImage ? (
          <img
            src={page.imageUrl}
            alt=""
            loading="lazy"
            className="size-full object-cover"
            onError={() => setNoImage(true)}
          />
        ) : (
          <div className="grid gap-1 p-3">
            <p className="line-clamp-2 font-semibold">{title}</p>
            <p className="line-clamp-3 text-muted-foreground">
              {page?.description || (isLoading ? 'Loading preview...' : 'No page image found.')}
            </p>
          </div>
        )}
      </div>
    </div>
  )
}
