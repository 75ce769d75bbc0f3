import FolderAddIcon from '@hugeicons/core-free-icons/FolderAddIcon'
import NoteAddIcon from '@hugeicons/core-free-icons/NoteAddIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { type ProjectFiles, useProjectFiles } from '@pages/foundation/data/project-files'
import { useProjects } from '@pages/foundation/data/projects'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { Button } from '@pages/foundation/kit/button'
import {
  SidebarItem,
  SidebarItemButton,
  SidebarItemLabel,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink, useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { sortItems } from '@shared/tree/tree-order'
import { useQueryClient } from '@tanstack/react-query'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { SettingsSidebar } from './settings/settings-sidebar'

/** The panel beside the page: the project's segments, or the sections of the settings. */
export function Sidebar() {
  const projectId = useOpenProjectId()
  const isOpen = useAtomValue(primarySidebarStateAtom) === 'open'
  const isSettings = useLocation({ select: ({ pathname }) => pathname.startsWith('/settings') })
  return (
    <>
      <div className="w-11 flex-none" />
      {isOpen && (
        <aside className="flex w-(--sidebar-width) flex-none flex-col overflow-hidden rounded-l-lg bg-sidebar text-sidebar-foreground">
          {isSettings && <SettingsSidebar />}
          {!isSettings && projectId && <ProjectPanel projectId={projectId} />}
        </aside>
      )}
    </>
  )
}

function ProjectPanel({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const goTo = useGoTo()
  const name = useProjects(projectId).data?.projects.name
  const files = useProjectFiles(projectId).data
  const refresh = () => client.invalidateQueries({ queryKey: queryKeys.projectFiles(projectId) })
  const addSegment = async () => {
    const { id } = await window.api.createSegment(projectId)
    await refresh()
    await goTo(`/segments/${id}`)
  }
  const addFolder = async () => {
    await window.api.createFolder(projectId)
    await refresh()
  }
  return (
    <>
      <header className="flex items-center gap-1 px-3 py-1">
        <h2 className="flex-1 truncate font-title text-base font-semibold">{name}</h2>
        <Button variant="icon" tooltip={t('sidebar.items.newFolder')} onClick={addFolder}>
          <HugeiconsIcon icon={FolderAddIcon} size={16} strokeWidth={1.5} aria-hidden="true" />
        </Button>
        <Button variant="icon" tooltip={t('common.shared.newSegment')} onClick={addSegment}>
          <HugeiconsIcon icon={NoteAddIcon} size={16} strokeWidth={1.5} aria-hidden="true" />
        </Button>
      </header>
      <div className="flex-1 overflow-y-auto px-1.5">
        {files && <FileList files={files} parentId={null} level={0} />}
      </div>
    </>
  )
}

type Files = Pick<ProjectFiles, 'folders'> & {
  readonly segments: readonly { id: number; name: string | null; folder_id: number | null }[]
}

type FileListProps = {
  readonly files: Files
  readonly parentId: number | null
  readonly level: number
}

function FileList({ files, parentId, level }: FileListProps) {
  const path = useLocation({ select: ({ pathname }) => pathname })
  const folders = files.folders.filter(
    folder => folder.parent_folder_id === parentId && folder.folder_type === 'segment',
  )
  const segments = files.segments.filter(segment => segment.folder_id === parentId)
  const items = sortItems(
    [
      ...folders.map(row => ({ ...row, itemType: 'folder' })),
      ...segments.map(row => ({ ...row, itemType: 'segment' })),
    ],
    'folder',
  )
  return items.map(({ id, name, itemType }) => {
    const to = `/${itemType}s/${id}`
    return (
      <div key={to}>
        <SidebarItem variant="item" level={level}>
          <SidebarItemButton
            active={path === to}
            render={<PageLink to={to} aria-current={path === to ? 'page' : undefined} />}
          >
            <SidebarItemLabel name={name ?? ''} />
          </SidebarItemButton>
        </SidebarItem>
        {itemType === 'folder' && <FileList files={files} parentId={id} level={level + 1} />}
      </div>
    )
  })
}
