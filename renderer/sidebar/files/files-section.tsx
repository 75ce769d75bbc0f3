import QuillWrite01Icon from '@hugeicons/core-free-icons/QuillWrite01Icon'
import { useCreateFolder } from '@pages/features/folders/use-create-folder'
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { useSidebarTagDisplayPreferences } from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { attempt, reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES } from '@shared/preferences/sidebar-tag-display-preferences'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { FolderAddMenu } from '../menus/folder-add-menu'
import { SidebarEmptyState } from '../sections/sidebar-empty-state'
import { SidebarSection } from '../sections/sidebar-section'
import { SidebarSectionSkeleton } from '../sections/sidebar-section-skeleton'
import { type TreeLook, TreeOptionsMenu } from '../sections/tree-options-menu'
import { openFilesSectionAtom } from '../tree/open-folders'
import { treeItemKey } from '../tree/tree-item'
import { FileTree } from './file-tree'

/** The section of the sidebar that holds the manuscript. */
export function FilesSection({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useAtom(openFilesSectionAtom)
  const [renamingKey, setRenamingKey] = useState<string | null>(null)
  const query = useProjectFiles(projectId)
  const files = query.data
  const look: TreeLook =
    useSidebarTagDisplayPreferences(projectId, 'segments').data ??
    DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES
  const { mutate: createSegment } = useCreateSegment()
  const { mutateAsync: createFolder } = useCreateFolder(projectId)
  if (!files) {
    return query.isError ? (
      <LoadFailure
        error={query.error}
        onRetry={query.refetch}
        text={t('sidebar.files.loadError')}
      />
    ) : (
      <SidebarSectionSkeleton label={t('common.segments')} expanded={isOpen} />
    )
  }

  const addSegment = () => {
    setIsOpen(true)
    createSegment(undefined, { onError: reportFailure })
  }
  const addFolder = () => {
    setIsOpen(true)
    void attempt(async () => {
      const { id } = await typeMeanwhile(() => createFolder({}))
      setRenamingKey(treeItemKey('folder', id))
    })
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
      dropdownMenu={<TreeOptionsMenu projectId={projectId} scope="segments" look={look} />}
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
