import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import HelpCircleIcon from '@hugeicons/core-free-icons/HelpCircleIcon'
import Settings01Icon from '@hugeicons/core-free-icons/Settings01Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { projectNavigationItems } from '@pages/foundation/navigation/project-pages'
import { translate } from '@pages/foundation/texts/translate'
import { FEATURE_MODULE_IDS } from '@shared/preferences/feature-modules'

const allModules = Object.fromEntries(FEATURE_MODULE_IDS.map(id => [id, true]))

/** Pages of the project have the icon of their button in the main navigation. */
const projectPageIcons = projectNavigationItems(allModules, translate).map(
  ({ url, icon }) => [url, icon] as const,
)

const icons: readonly (readonly [start: string, icon: IconSvgElement])[] = [
  ...projectPageIcons,
  ['/overview', Books01Icon],
  ['/settings', Settings01Icon],
  ['/docs', HelpCircleIcon],
  ['/concepts/', CubeIcon],
  ['/folders/', FolderOpenIcon],
]

/** The icon of the kind of page that a path stands for. */
export function RouteIcon({ url }: { readonly url: string }) {
  const icon = icons.find(([start]) => url.startsWith(start))?.[1] ?? File02Icon
  return <HugeiconsIcon icon={icon} size={14} strokeWidth={1.5} aria-hidden="true" />
}
