import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import QuillWrite01Icon from '@hugeicons/core-free-icons/QuillWrite01Icon'
import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import { useCreateFolder } from '@pages/features/folders/use-create-folder'
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import {
  type SidebarTagDisplayPreferences,
  useSidebarTagDisplayPreferences,
  useUpsertSidebarTagDisplayPreferences,
} from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuSwitchItem,
} from '@pages/foundation/kit/dropdown-menu'
import { reportFailure } from '@pages/foundation/kit/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES } from '@shared/preferences/sidebar-tag-display-preferences'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { FolderAddMenu } from '../menus/folder-add-menu'
import { RowMenuTrigger } from '../menus/row-menu-trigger'
import { ListStyleSubmenu } from '../sections/list-style-submenu'
import { SidebarEmptyState } from '../sections/sidebar-empty-state'
import { SidebarSection } from '../sections/sidebar-section'
import { SidebarSectionSkeleton } from '../sections/sidebar-section-skeleton'
import { SidebarTagFilterSubmenu } from '../tags/sidebar-tag-filter-submenu'
import { treeItemKey } from '../tree/tree-item'
import { FileTree } from './file-tree'
import { openFilesSectionAtom } from './open-folders'

type Look = Pick<SidebarTagDisplayPreferences, 'listStyle' | 'folderStyle' | 'hoverPreviewEnabled'>

/** The section of the sidebar that holds the manuscript. */
export function FilesSection({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useAtom(openFilesSectionAtom)
  const [renamingKey, setRenamingKey] = useState<string | null>(null)
  const { data: files } = useProjectFiles(projectId)
  const look: Look =
    useSidebarTagDisplayPreferences(projectId, 'segments').data ??
    DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES
  const { mutate: createSegment } = useCreateSegment()
  const { mutate: createFolder } = useCreateFolder(projectId)
  if (!files) return <SidebarSectionSkeleton label={t('common.segments')} expanded={isOpen} />

  const addSegment = () => {
    setIsOpen(true)
    createSegment(undefined, { onError: reportFailure })
  }
  const addFolder = () => {
    setIsOpen(true)
    createFolder(
      {},
      {
        onSuccess: ({ id }) => setRenamingKey(treeItemKey('folder', id)),
        onError: reportFailure,
      },
    )
  }
  const isEmpty =
    files.segments.length === 0 &&
    !files.folders.some(({ folder_type }) => folder_type === 'segment')
  return (
    <SidebarSection
      icon={<LineIcon icon={QuillWrite01Icon} />}
      label={t('common.segments')}
      ariaLabel={t('sidebar.files.toggleSection')}
      open={isOpen}
      setOpen={setIsOpen}
      data-tutorial="segments"
      listStyle={look.listStyle}
      folderStyle={look.folderStyle}
      sortButton={<FolderAddMenu onCreateSegment={addSegment} onCreateFolder={addFolder} />}
      dropdownMenu={<FilesOptionsMenu projectId={projectId} look={look} />}
    >
      {isEmpty ? (
        <EmptyFiles onCreate={addSegment} />
      ) : (
        <FileTree
          projectId={projectId}
          files={files}
          listStyle={look.listStyle}
          isPreviewed={look.hoverPreviewEnabled}
          renamingKey={renamingKey}
          rename={setRenamingKey}
        />
      )}
    </SidebarSection>
  )
}

function EmptyFiles({ onCreate }: { readonly onCreate: () => void }) {
  const { t } = useTranslation()
  return (
    <SidebarEmptyState
      description={t('sidebar.files.emptyDescription')}
      examples={[
        t('sidebar.files.emptyExample1'),
        t('sidebar.files.emptyExample2'),
        t('sidebar.files.emptyExample3'),
        t('sidebar.files.emptyExample4'),
      ]}
      createButtonText={t('common.shared.newSegment')}
      onCreateAction={onCreate}
    />
  )
}

type FilesOptionsMenuProps = { readonly projectId: number; readonly look: Look }

function FilesOptionsMenu({ projectId, look }: FilesOptionsMenuProps) {
  const { t } = useTranslation()
  const { mutate } = useUpsertSidebarTagDisplayPreferences()
  const change = (changes: Partial<Look>) => mutate({ projectId, scope: 'segments', ...changes })
  return (
    <DropdownMenu>
      <RowMenuTrigger
        icon={MoreHorizontalIcon}
        label={t('common.shared.moreOptions')}
        tooltip={t('common.shared.moreOptions')}
      />
      <DropdownMenuContent className="w-56">
        <SidebarTagFilterSubmenu projectId={projectId} scope="segments" />
        <ListStyleSubmenu
          scope="segments"
          value={look.listStyle}
          folderStyle={look.folderStyle}
          onChange={listStyle => change({ listStyle })}
          onFolderStyleChange={folderStyle => change({ folderStyle })}
        />
        <DropdownMenuSwitchItem
          checked={look.hoverPreviewEnabled}
          onCheckedChange={hoverPreviewEnabled => change({ hoverPreviewEnabled })}
        >
          <LineIcon icon={ViewIcon} />
          {t('sidebar.tags.hoverPreview')}
        </DropdownMenuSwitchItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
