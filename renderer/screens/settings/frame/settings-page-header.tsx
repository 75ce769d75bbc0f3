/*
 * Draws the head of a page in one of two forms, chosen by the settings section context. With a
 * section and group in the context, the head is a path in the top bar that leads from the settings
 * through the group to the page. Without them it is a plain sticky heading with an optional
 * description.
 */
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import type { SettingsGroup } from '@pages/workspace/settings/settings-groups'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { type ReactNode, useContext } from 'react'
import { SettingsSectionContext } from './settings-section-context'

interface SettingsPageHeaderProps {
  title: string
  /** Shown only outside the settings. */
  description?: ReactNode
  actions?: ReactNode
  size?: 'lg' | 'md' | 'sm'
  notch?: boolean
}

/** The head of a settings page: the way to it, or a plain heading where it stands for itself. */
export function SettingsPageHeader({ notch, ...props }: SettingsPageHeaderProps) {
  const place = useContext(SettingsSectionContext)
  // The plain form takes no notch, and the path form below leaves out description and size.
  if (!place) return <PlainHeader {...props} />
  return <SettingsPath {...place} title={props.title} actions={props.actions} notch={notch} />
}

interface SettingsPathProps extends Pick<SettingsPageHeaderProps, 'title' | 'actions' | 'notch'> {
  section: string
  group: SettingsGroup
}

function SettingsPath({ section, group, title, actions, notch }: SettingsPathProps) {
  const { t } = useTranslation()
  // Wraps the drawings of the settings page and the group for the path. Inside the map over the
  // sections, icon means the section's own icon instead, which is passed on unwrapped.
  const icon = (drawing: IconSvgElement) => (
    <HugeiconsIcon icon={drawing} size={16} strokeWidth={1.5} aria-hidden="true" />
  )
  // The path has three steps: the settings, the group with its sections as children to switch
  // between, and the current page, which has no href. The last icon is looked up by section id and
  // stays undefined if the group has no such section.
  return (
    <PageTopBar
      heading
      notch={notch}
      actions={actions}
      items={[
        { title: t('common.settings'), icon: icon(pages.settings.icon), href: pages.settings.path },
        {
          title: group.title,
          icon: icon(group.icon),
          children: group.sections.map(({ id, label, icon }) => ({
            title: label,
            icon,
            href: settingsPath(id),
          })),
        },
        { title, icon: group.sections.find(({ id }) => id === section)?.icon },
      ]}
    />
  )
}

/**
 * Heading sizes of the plain form, 'lg' unless told otherwise. The description follows in two
 * steps: text-sm for 'lg', text-xs for the others.
 */
const titleSizes = { lg: 'text-2xl', md: 'text-xl', sm: 'text-lg' }

const PlainHeader = ({
  title,
  description,
  actions,
  size = 'lg',
}: Omit<SettingsPageHeaderProps, 'notch'>) => (
  <header className="sticky top-0 z-20 flex items-center gap-4 rounded-t-lg border-b border-dashed border-border bg-background px-8 py-4">
    <div className="min-w-0 flex-1">
      <h1 className={`font-serif font-medium ${titleSizes[size]}`}>{title}</h1>
      {description && (
        <p className={`text-muted-foreground ${size === 'lg' ? 'text-sm' : 'text-xs'}`}>
          {description}
        </p>
      )}
    </div>
    {actions && <div className="flex-none">{actions}</div>}
  </header>
)
