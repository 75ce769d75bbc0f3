import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { pageAt } from '@pages/workspace/pages/page-at'

/** The icon of the kind of page that a path stands for. */
export function RouteIcon({ url }: { readonly url: string }) {
  const icon = pageAt(url)?.page.icon ?? File02Icon
  return <HugeiconsIcon icon={icon} size={14} strokeWidth={1.5} aria-hidden="true" />
}
