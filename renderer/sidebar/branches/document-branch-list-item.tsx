import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import {
  BranchIcon,
  FORMER_PRIMARY_BRANCH_ICON,
  getDocumentBranchIcon,
} from '@pages/features/documents/branches/branch-icon'
import type { BranchDialog } from '@pages/features/documents/branches/document-branch-dialogs'
import { DocumentBranchMenuItems } from '@pages/features/documents/branches/document-branch-menu-items'
import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import { Link } from '@pages/foundation/kit/link'
import { DropdownMenu, DropdownMenuContent } from '@pages/foundation/kit/menus/dropdown-menu'
import {
  SidebarItem,
  SidebarItemActions,
  SidebarItemButton,
  SidebarItemIcon,
  SidebarItemLabel,
  SidebarItemStatus,
  SidebarItemTrailing,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import type { SidebarTone } from '@pages/foundation/kit/sidebar/sidebar-tone'
import { SidebarTreeChild } from '@pages/foundation/kit/sidebar/sidebar-tree'
import { useTranslation } from '@pages/foundation/texts/translate'
import { wantsNewTab } from '@pages/workspace/navigation'
import { type KeyboardEvent, type MouseEvent, useState } from 'react'
import { RowMenuTrigger } from '../menus/row-menu-trigger'
import { branchLinkIn, rowBeside } from './branch-rows'

type DocumentBranchListItemProps = {
  readonly branch: DocumentBranch
  readonly branches: readonly DocumentBranch[]
  /** Set by the lines around the list. */
  readonly isLast?: boolean
  readonly isShown: boolean
  readonly isReadonly: boolean
  readonly level: number
  readonly tone?: SidebarTone
  readonly onOpen: () => void
  readonly onOpenInNewTab: () => void
  readonly onRename: (branchId: number, name: string) => Promise<boolean>
  readonly onSelect: (dialog: BranchDialog) => void
}

/** One of a document's other branches, below the document's row. */
export function DocumentBranchListItem({
  branch,
  branches,
  isLast,
  isShown,
  isReadonly,
  level,
  tone,
  onOpen,
  onOpenInNewTab,
  onRename,
  onSelect,
}: DocumentBranchListItemProps) {
  const { t } = useTranslation()
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const { name, importedFromDevice: device } = branch
  const open = (event: MouseEvent) => {
    if (wantsNewTab(event)) onOpenInNewTab()
    else if (!event.shiftKey && !event.altKey) onOpen()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const { key, shiftKey, currentTarget } = event
    if (key === 'ContextMenu' || (shiftKey && key === 'F10')) setIsMenuOpen(true)
    else if (key === ' ') onOpen()
    else if (key === 'ArrowDown' || key === 'ArrowUp') {
      const row = rowBeside(currentTarget, key === 'ArrowDown' ? 1 : -1)
      const next = branchLinkIn(row) ?? row
      next?.focus()
    } else return
    event.preventDefault()
  }
  return (
    <SidebarTreeChild role="none" isLast={isLast}>
      <SidebarItem
        level={level}
        tone={tone}
        actionsVisible={isMenuOpen}
        role="treeitem"
        aria-level={level + 1}
        aria-label={name}
        data-opens-text=""
      >
        <SidebarItemButton
          active={isShown}
          render={
            <Link
              data-branch-link
              aria-current={isShown || undefined}
              aria-description={device ? t('documentBranches.importedFrom', { device }) : undefined}
              onClick={open}
              onAuxClick={event => wantsNewTab(event) && open(event)}
              onKeyDown={onKeyDown}
              onContextMenu={event => {
                event.preventDefault()
                setIsMenuOpen(true)
              }}
            />
          }
        >
          <SidebarItemIcon>
            <BranchIcon tone={tone} size={16} icon={getDocumentBranchIcon(branch)} />
          </SidebarItemIcon>
          <SidebarItemLabel name={name} />
        </SidebarItemButton>
        <SidebarItemTrailing>
          {branch.wasPrimary && !branch.isPrimary && (
            <SidebarItemStatus>
              <BranchIcon
                tone={tone}
                icon={FORMER_PRIMARY_BRANCH_ICON}
                explanation={{
                  title: t('documentBranches.formerPrimaryIndicatorTitle'),
                  description: t('documentBranches.formerPrimaryIndicatorDescription'),
                }}
              />
            </SidebarItemStatus>
          )}
          <SidebarItemActions>
            <DropdownMenu modal={false} open={isMenuOpen} onOpenChange={setIsMenuOpen}>
              <RowMenuTrigger
                icon={MoreHorizontalIcon}
                label={t('documentBranches.sidebarActions', { name })}
                tooltip={t('documentBranches.sidebarActions', { name })}
              />
              <DropdownMenuContent className="w-60">
                <DocumentBranchMenuItems
                  branch={branch}
                  branches={branches}
                  isReadonly={isReadonly}
                  onRename={onRename}
                  onSelect={onSelect}
                />
              </DropdownMenuContent>
            </DropdownMenu>
          </SidebarItemActions>
        </SidebarItemTrailing>
      </SidebarItem>
    </SidebarTreeChild>
  )
}
