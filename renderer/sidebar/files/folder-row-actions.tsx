import { useCreateFolder } from '../data/use-create-folder'
import { useCreateSegment } from '../data/use-create-segment'
import { useDeleteFolder } from '../data/use-delete-folder'
import { useUpdateFolder } from '../data/use-update-folder'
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
  const isExcludedFromWordCount = folder.exclude_from_word_count === 1
  const isExcludedFromOutline = folder.exclude_from_outline === 1

  const addSegment = () => {
    setFolderOpen(id, true)
    createSegment()
  }
  const addFolder = () => {
    setFolderOpen(id, true)
    createFolder({ parentId: id }, { onSuccess: made => rename(treeItemKey('folder', made.id)) })
  }
  return (
    <>
      <FolderAddMenu onCreateSegment={addSegment} onCreateFolder={addFolder} />
      <FolderActionsMenu
        {...menu}
        folderName={folder.name}
        onRenameFolder={name => updateAndWait({ id, name })}
        currentIcon={folder.icon}
        onIconSelect={icon => update({ id, icon })}
        onIconReset={() => update({ id, icon: null })}
        currentColor={folder.color}
        onColorSelect={color => update({ id, color })}
        onColorPreview={color => previewColor(folder, color)}
        onDeleteFolder={() => remove(id)}
        isExcludedFromWordCount={isExcludedFromWordCount}
        onToggleExcludeFromWordCount={() =>
          update({ id, exclude_from_word_count: isExcludedFromWordCount ? 0 : 1 })
        }
        wordCountExclusionLockedReason={wordCountExclusionLockedReason}
        isExcludedFromOutline={isExcludedFromOutline}
        onToggleExcludeFromOutline={() =>
          update({ id, exclude_from_outline: isExcludedFromOutline ? 0 : 1 })
        }
      />
    </>
  )
}
