import { Collapsible } from '@base-ui/react/collapsible'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import {
  SidebarItem,
  SidebarItemActions,
  SidebarItemButton,
  SidebarItemDisclosure,
  SidebarItemIcon,
  SidebarItemLabel,
  SidebarItemStatus,
  SidebarItemTrailing,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import type { SidebarTone } from '@pages/foundation/kit/sidebar/sidebar-tone'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'

export type ListStyle = 'calm' | 'colorful'

type SidebarSectionProps = {
  readonly icon: ReactNode
  readonly label: string
  readonly open: boolean
  readonly setOpen: (isOpen: boolean) => void
  readonly dropdownMenu?: ReactNode
  readonly sortButton?: ReactNode
  readonly status?: ReactNode
  readonly children: ReactNode
  readonly className?: string
  readonly contentClassName?: string
  /** What the control is called that opens and closes the section. */
  readonly ariaLabel?: string
  readonly tone?: SidebarTone
  /** Where the guided tour finds the section; trees below "segments" and "concepts" stand closer. */
  readonly 'data-tutorial'?: string
  /** Makes the header lead to a page; a control of its own then opens and closes the section. */
  readonly onNavigate?: () => void
  readonly listStyle?: ListStyle
  readonly folderStyle?: ListStyle
}

/** A part of the sidebar under a header that folds it. */
export function SidebarSection({
  open,
  setOpen,
  children,
  className,
  contentClassName,
  listStyle,
  folderStyle,
  'data-tutorial': tutorial,
  ...header
}: SidebarSectionProps) {
  return (
    <Collapsible.Root
      open={open}
      onOpenChange={setOpen}
      className={mergeClassNames('flex flex-col', className)}
      data-tutorial={tutorial}
      data-focus-in-place="[data-tree-key], [data-branch-link]"
      data-sidebar-list-style={listStyle}
      data-sidebar-folder-style={folderStyle}
    >
      <SectionHeader open={open} {...header} />
      <Collapsible.Panel className="sidebar-section-panel">
        <div className={contentClassName}>{children}</div>
      </Collapsible.Panel>
    </Collapsible.Root>
  )
}

type SectionHeaderProps = Pick<
  SidebarSectionProps,
  | 'icon'
  | 'label'
  | 'open'
  | 'dropdownMenu'
  | 'sortButton'
  | 'status'
  | 'ariaLabel'
  | 'tone'
  | 'onNavigate'
>

function SectionHeader({
  icon,
  label,
  open,
  dropdownMenu,
  sortButton,
  status,
  ariaLabel,
  tone,
  onNavigate,
}: SectionHeaderProps) {
  const { t } = useTranslation()
  const toggleName = ariaLabel ?? t('sidebar.toggleSection', { section: label })
  const content = (
    <>
      <SidebarItemIcon expanded={open}>{icon}</SidebarItemIcon>
      <SidebarItemLabel name={label} />
    </>
  )
  return (
    <SidebarItem variant="section" tone={tone} actionsVisible>
      {onNavigate ? (
        <>
          <SidebarItemButton onClick={onNavigate}>{content}</SidebarItemButton>
          <Collapsible.Trigger
            render={<SidebarItemDisclosure expanded={open} aria-label={toggleName} />}
          />
        </>
      ) : (
        <Collapsible.Trigger render={<SidebarItemButton data-bar="" aria-label={toggleName} />}>
          {content}
        </Collapsible.Trigger>
      )}
      <SidebarItemTrailing reserve={2}>
        {status && <SidebarItemStatus>{status}</SidebarItemStatus>}
        <SidebarItemActions>
          {sortButton}
          {dropdownMenu}
        </SidebarItemActions>
      </SidebarItemTrailing>
    </SidebarItem>
  )
}
