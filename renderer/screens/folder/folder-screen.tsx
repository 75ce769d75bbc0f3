import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { InspectorSidePanel } from '@pages/features/documents/inspector/inspector-side-panel'
import { InspectorToggle } from '@pages/features/documents/inspector/inspector-toggle'
import { MissingDocument, useIsGone } from '@pages/features/documents/missing-document'
import { useUpdateFolder } from '@pages/features/folders/use-update-folder'
import { NO_SEARCH } from '@pages/features/segment-graph/layout/outline-tree'
import { SegmentGraph } from '@pages/features/segment-graph/segment-graph'
import { SegmentGraphSearch } from '@pages/features/segment-graph/segment-graph-search'
import { useFolder, useFolderPlanning } from '@pages/foundation/data/folders/use-folder'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  readBannerBackground,
  toBannerBackgroundPatch,
} from '@pages/foundation/kit/background/background-setting'
import { PageSkeleton } from '@pages/foundation/kit/loading/page-skeleton'
import { WordCountButton } from '@pages/foundation/kit/sections/word-count-button'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { useState } from 'react'
import { useFolderPageState } from './folder-page-state'
import { FolderTextStats } from './folder-text-stats'
import { FolderPlanningSidebar } from './panel/folder-planning-sidebar'
import './folder.css'

/** The page of one folder: its segments, and what the writer notes about them as a whole. */
export function FolderScreen({ folderId }: { readonly folderId: number }) {
  const { data: folder, error } = useFolder(folderId)
  const { data: planning, error: planningError } = useFolderPlanning(folderId)
  const { data: project } = useProjects(folder?.project_id)
  const { mutateAsync: update } = useUpdateFolder()
  const [search, setSearch] = useState(NO_SEARCH)
  const [page, changePage] = useFolderPageState(folderId)
  const { width, setWidth, defaultWidth, maxWidth } = useSidebarWidth('folder')
  const isPanelOpen = page.state === 'open'
  const setPanelOpen = (isOpen: boolean) => changePage({ state: isOpen ? 'open' : 'closed' })
  const missing = { type: 'folder', id: folderId } as const
  if (useIsGone(folder, error)) return <MissingDocument {...missing} record={folder} error={null} />
  if (!folder || !planning) {
    const failure = error ?? planningError
    if (failure) return <MissingDocument {...missing} error={failure} />
    return <PageSkeleton layout="folder" sidebarOpen={isPanelOpen} sidebarWidth={width} />
  }

  const { graphRoot, wordCount } = planning
  return (
    <section className="relative flex size-full overflow-hidden">
      <div className="flex min-w-0 flex-1 flex-col bg-background">
        <PageTopBar
          heading
          items={[
            {
              title: folder.name ?? '',
              icon: folder.icon ? (
                <IconDisplay icon={folder.icon} />
              ) : (
                <LineIcon icon={FolderOpenIcon} />
              ),
            },
          ]}
          actions={
            <>
              <WordCountButton
                wordCount={wordCount}
                details={<FolderTextStats folderId={folderId} wordCount={wordCount} />}
              />
              <SegmentGraphSearch root={graphRoot} search={search} onSearch={setSearch} />
              <InspectorToggle kind="folder" isOpen={isPanelOpen} onOpenChange={setPanelOpen} />
            </>
          }
        />
        <SegmentGraph
          root={graphRoot}
          projectId={folder.project_id}
          search={search}
          appearance={readBannerBackground(folder, project?.projects)}
          onAppearanceChange={change =>
            update({ id: folderId, ...toBannerBackgroundPatch(change) })
          }
        />
      </div>
      <InspectorSidePanel
        isOpen={isPanelOpen}
        onOpenChange={setPanelOpen}
        width={width}
        setWidth={setWidth}
        defaultWidth={defaultWidth}
        maxWidth={maxWidth}
      >
        <FolderPlanningSidebar
          key={folderId}
          folder={folder}
          segments={planning.segments}
          descriptionHeight={page.overviewDescriptionHeight}
          onDescriptionHeightChange={height => changePage({ overviewDescriptionHeight: height })}
        />
      </InspectorSidePanel>
    </section>
  )
}
