import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { pages } from '@pages/workspace/pages/page-table'
import { useLocation } from '@tanstack/react-router'
import { pagesWithPanels, sidebarSectionAt } from '../panel-table'
import { RailTooltip } from './rail-tooltip'

type SidebarSectionsNavProps = { readonly previewOpen?: boolean }

/** The way to what belongs to no project. */
export function SidebarSectionsNav({ previewOpen = false }: SidebarSectionsNavProps) {
  const { t } = useTranslation()
  const current = useLocation({ select: ({ pathname }) => sidebarSectionAt(pathname) })
  return (
    <nav aria-label={t('navigation.sidebarSections')} className="rail-sections">
      {pagesWithPanels.map(id => {
        const { path, title, icon } = pages[id]
        return (
          <RailTooltip key={id} text={t(title)} disabled={previewOpen}>
            <PageLink
              to={path}
              className="rail-button"
              aria-label={t(title)}
              aria-current={id === current ? 'page' : undefined}
              data-sidebar-section={id}
            >
              <LineIcon icon={icon} size={20} />
            </PageLink>
          </RailTooltip>
        )
      })}
    </nav>
  )
}
