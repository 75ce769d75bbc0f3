import { useCreateFolder } from '@pages/features/folders/use-create-folder'
import { useDeleteFolder } from '@pages/features/folders/use-delete-folder'
import { type FolderUpdate, useUpdateFolder } from '@pages/features/folders/use-update-folder'
import { useCreateSegment } from '@pages/features/segments/use-create-segment'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { exclusionsOf } from '../menus/exclusions'
import { FolderActionsMenu } from '../menus/folder-actions-menu'
import { FolderAddMenu } from '../menus/folder-add-menu'
import type { MenuOpenState } from '../menus/menu-open-state'
import { treeItemKey } from '../tree/tree-item'
import { useFileTree } from './file-tree-context'
import type { FolderItem } from './file-tree-items'

type FolderRowActionsProps = {
  readonly folder: FolderItem
  readonly menu: MenuOpenState
  readonly wordCountExclusionLockedReason?: string
}

/**
 * The two menus of a folder's row. They are unmounted before a request ends, so callbacks of `mutate` wouldn't run:
 * it is awaited.
 */
export function FolderRowActions({
  folder,
  menu,
  wordCountExclusionLockedReason,
}: FolderRowActionsProps) {
  const { id } = folder
  const { projectId, previewColor, setFolderOpen, rename } = useFileTree()
  const { mutateAsync: update } = useUpdateFolder()
  const { mutateAsync: remove } = useDeleteFolder()
  const { mutateAsync: createSegment } = useCreateSegment(id)
  const { mutateAsync: createFolder } = useCreateFolder(projectId)
  const change = (fields: Omit<FolderUpdate, 'id'>) => attempt(() => update({ id, ...fields }))

  const addSegment = () => {
    setFolderOpen(id, true)
    void attempt(() => createSegment())
  }
  const addFolder = () => {
    setFolderOpen(id, true)
    void attempt(async () => {
      const made = await typeMeanwhile(() => createFolder({ parentId: id }))
      rename(treeItemKey('folder', made.id))
    })
  }
  return (
    <>
      <FolderAddMenu onCreateSegment={addSegment} onCreateFolder={addFolder} />
      <FolderActionsMenu
        {...menu}
        {...exclusionsOf(folder, change)}
        wordCountExclusionLockedReason={wordCountExclusionLockedReason}
        tagged={{ entityType: 'folder', entityId: id }}
        currentName={folder.name}
        onRename={name => update({ id, name })}
        currentIcon={folder.icon}
        onIconSelect={icon => change({ icon })}
        onIconReset={() => change({ icon: null })}
        currentColor={folder.color}
        onColorSelect={color => change({ color })}
        onColorPreview={color => previewColor(folder, color)}
        onDelete={() => attempt(() => remove(id))}
      />
    </>
  )
}
