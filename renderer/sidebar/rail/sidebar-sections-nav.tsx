import Settings01Icon from '@hugeicons/core-free-icons/Settings01Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { useLocation } from '@tanstack/react-router'
import { RailTooltip } from './rail-tooltip'

type SidebarSectionsNavProps = { readonly previewOpen?: boolean }

/** The way to what belongs to no project. */
export function SidebarSectionsNav({ previewOpen = false }: SidebarSectionsNavProps) {
  const { t } = useTranslation()
  const isActive = useLocation({ select: ({ pathname }) => pathname.startsWith('/settings') })
  const label = t('common.settings')
  return (
    <nav aria-label={t('navigation.sidebarSections')} className="rail-sections">
      <RailTooltip text={label} disabled={previewOpen}>
        <PageLink
          to="/settings"
          className="rail-button"
          aria-label={label}
          aria-current={isActive ? 'page' : undefined}
          data-sidebar-section="settings"
        >
          <LineIcon icon={Settings01Icon} size={20} />
        </PageLink>
      </RailTooltip>
    </nav>
  )
}
