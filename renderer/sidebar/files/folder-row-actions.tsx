import { useCreateFolder } from '../data/use-create-folder'
import { useCreateSegment } from '../data/use-create-segment'
import { useDeleteFolder } from '../data/use-delete-folder'
import { type FolderUpdate, useUpdateFolder } from '../data/use-update-folder'
import { exclusionsOf } from '../menus/exclusions'
import { FolderActionsMenu } from '../menus/folder-actions-menu'
import { FolderAddMenu } from '../menus/folder-add-menu'
import type { MenuOpenState } from '../menus/menu-open-state'
import { reportFailure } from '../report-failure'
import { treeItemKey } from '../tree/tree-item'
import { useFileTree } from './file-tree-context'
import type { FolderItem } from './file-tree-items'

type FolderRowActionsProps = {
  readonly folder: FolderItem
  readonly menu: MenuOpenState
  readonly wordCountExclusionLockedReason?: string
}

/** The two menus at the end of a folder's row. */
export function FolderRowActions({
  folder,
  menu,
  wordCountExclusionLockedReason,
}: FolderRowActionsProps) {
  const { id } = folder
  const { projectId, previewColor, setFolderOpen, rename } = useFileTree()
  const { mutate: update, mutateAsync: updateAndWait } = useUpdateFolder()
  const { mutate: remove } = useDeleteFolder()
  const { mutate: createSegment } = useCreateSegment(id)
  const { mutate: createFolder } = useCreateFolder(projectId)
  const change = (fields: Omit<FolderUpdate, 'id'>) =>
    update({ id, ...fields }, { onError: reportFailure })

  const addSegment = () => {
    setFolderOpen(id, true)
    createSegment(undefined, { onError: reportFailure })
  }
  const addFolder = () => {
    setFolderOpen(id, true)
    createFolder(
      { parentId: id },
      { onSuccess: made => rename(treeItemKey('folder', made.id)), onError: reportFailure },
    )
  }
  return (
    <>
      <FolderAddMenu onCreateSegment={addSegment} onCreateFolder={addFolder} />
      <FolderActionsMenu
        {...menu}
        {...exclusionsOf(folder, change)}
        wordCountExclusionLockedReason={wordCountExclusionLockedReason}
        currentName={folder.name}
        onRename={name => updateAndWait({ id, name })}
        currentIcon={folder.icon}
        onIconSelect={icon => change({ icon })}
        onIconReset={() => change({ icon: null })}
        currentColor={folder.color}
        onColorSelect={color => change({ color })}
        onColorPreview={color => previewColor(folder, color)}
        onDelete={() => remove(id, { onError: reportFailure })}
      />
    </>
  )
}
