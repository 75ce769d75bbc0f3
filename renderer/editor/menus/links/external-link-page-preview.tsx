import Globe02Icon from '@hugeicons/core-free-icons/Globe02Icon'
import {
  useExternalLinkPicture,
  useExternalLinkPreview,
} from '@pages/foundation/data/links/external-links'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import type { WebLink } from './preview-link'

/** The title, description and picture of a linked web page. */
export function ExternalLinkPagePreview({ link }: { readonly link: WebLink }) {
  const { t } = useTranslation()
  const { data: page, isLoading } = useExternalLinkPreview(link.href)
  const favicon = usePicture(page?.faviconUrl)
  const image = usePicture(page?.imageUrl)
  const noImage = isLoading || image.isLoading ? 'loadingPreview' : 'noPageImage'
  const title = page?.title || link.title || page?.domain || link.href
  return (
    <div className="grid grid-cols-1 gap-2 p-3">
      <header className="flex items-center gap-2">
        {favicon.props ? (
          <img {...favicon.props} alt="" className="size-4 flex-none" />
        ) : (
          <LineIcon icon={Globe02Icon} className="flex-none" />
        )}
        <div className="min-w-0">
          <p className="truncate font-semibold">{title}</p>
          <p className="truncate text-xs text-muted-foreground">{link.href}</p>
        </div>
      </header>
      <div className="h-36 overflow-hidden rounded-md bg-muted">
        {image.props ? (
          <img {...image.props} alt="" className="size-full object-cover" />
        ) : (
          <div className="grid gap-1 p-3 wrap-anywhere">
            <p className="line-clamp-2 font-semibold">{title}</p>
            <p className="line-clamp-3 text-muted-foreground">
              {page?.description || t(`editor.link.${noImage}`)}
            </p>
          </div>
        )}
      </div>
    </div>
  )
}

/** What an `img` needs to show a picture of the page; nothing once that has failed. */
function usePicture(url: string | null = null) {
  const { data: src, isLoading } = useExternalLinkPicture(url)
  const [hasFailed, setFailed] = useState(false)
  return { isLoading, props: src && !hasFailed ? { src, onError: () => setFailed(true) } : null }
}
