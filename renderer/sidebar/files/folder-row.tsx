import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { SidebarItemDisclosure } from '@pages/foundation/kit/sidebar/sidebar-item'
import { useTranslation } from '@pages/foundation/texts/translate'
import { wantsNewTab } from '@pages/workspace/navigation'
import type { CSSProperties, MouseEvent } from 'react'
import { SidebarExclusionMark } from '../menus/exclusions'
import { RowDropArea } from '../tree/drag/row-drop-area'
import { TreeItem, type TreePlace } from '../tree/tree-item'
import { useFileTree } from './file-tree-context'
import { type FolderItem, pathOfItem } from './file-tree-items'
import { FolderRowActions } from './folder-row-actions'

type FolderRowProps = TreePlace & {
  readonly folder: FolderItem
  readonly isDropPlace: boolean
  readonly wordCountExclusionLockedReason?: string
}

export function FolderRow({
  folder,
  isDropPlace,
  wordCountExclusionLockedReason,
  ...place
}: FolderRowProps) {
  const { t } = useTranslation()
  const { colors, setFolderOpen } = useFileTree()
  const isOpen = Boolean(place.row.isOpen)
  const isExcludedFromWordCount = folder.exclude_from_word_count === 1
  const isExcludedFromOutline = folder.exclude_from_outline === 1
  const isMarked =
    isExcludedFromOutline || (isExcludedFromWordCount && !wordCountExclusionLockedReason)

  /** A click on the name opens the folder's page and unfolds it; on the open page it toggles, but a double click once. */
  const open = (event: MouseEvent) => {
    if (event.detail < 2 && !wantsNewTab(event))
      setFolderOpen(folder.id, place.isOpenPage ? !isOpen : true)
  }
  return (
    <TreeItem
      {...place}
      type="folder"
      id={folder.id}
      name={folder.name}
      typeName={t('common.shared.folder')}
      to={pathOfItem(folder)}
      color={colors.own(folder)}
      icon={
        renderIconByName(folder.icon, { size: 16, strokeWidth: 1.5 }) ?? (
          <LineIcon icon={isOpen ? FolderOpenIcon : Folder01Icon} />
        )
      }
      marks={
        isMarked
          ? [
              <SidebarExclusionMark
                key="exclusion"
                excludedFromWordCount={isExcludedFromWordCount}
                excludedFromOutline={isExcludedFromOutline}
              />,
            ]
          : undefined
      }
      actionCount={2}
      renderActions={menu => (
        <FolderRowActions
          folder={folder}
          menu={menu}
          wordCountExclusionLockedReason={wordCountExclusionLockedReason}
        />
      )}
      linkProps={{ onClick: open }}
      rowProps={{
        'data-sidebar-folder-row': true,
        style: { '--sidebar-folder-chip-icon-color': colors.chip(folder) } as CSSProperties,
      }}
    >
      <SidebarItemDisclosure
        expanded={isOpen}
        tabIndex={-1}
        aria-label={t('sidebar.toggleSection', { section: folder.name })}
        onClick={() => setFolderOpen(folder.id, !isOpen)}
      />
      {isDropPlace && <RowDropArea id={folder.id} name={folder.name} />}
    </TreeItem>
  )
}
