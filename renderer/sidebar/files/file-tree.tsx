import { useManuscripts } from '@pages/foundation/data/manuscripts/manuscripts'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue, useSetAtom } from 'jotai'
import { useMemo, useRef } from 'react'
import type { ListStyle } from '../sections/sidebar-section'
import type { TreeDrop } from '../tree/drag/tree-drop'
import { useFolderColors } from '../tree/folder-colors'
import { ItemTree } from '../tree/item-tree'
import { openFoldersAtom, setFolderOpenAtom } from '../tree/open-folders'
import { FileRow } from './file-row'
import { FileTreeContext, type FileTreeContextValue } from './file-tree-context'
import { groupFileTreeItems, type TreeFiles } from './file-tree-items'
import { type FileTreeTarget, useMoveFileOrFolder } from './move-file-or-folder'

type FileTreeProps = {
  readonly projectId: number
  readonly files: TreeFiles
  readonly listStyle: ListStyle
  readonly isPreviewed: boolean
  readonly renamingKey: string | null
  readonly rename: FileTreeContextValue['rename']
}

/** The manuscript as a tree of folders and segments. */
export function FileTree({
  projectId,
  files,
  listStyle,
  isPreviewed,
  renamingKey,
  rename,
}: FileTreeProps) {
  const { t } = useTranslation()
  const tree = useRef<HTMLDivElement>(null)
  const items = useMemo(() => groupFileTreeItems(files), [files])
  const setFolderOpen = useSetAtom(setFolderOpenAtom)
  const colors = useFolderColors()
  const { mutate: move } = useMoveFileOrFolder()
  const { data: manuscripts } = useManuscripts(projectId)
  const contentsOf = useMemo(() => {
    const names = new Map<number | null, string>()
    for (const { contentsSegmentId: id, name } of manuscripts ?? [])
      names.set(id, names.has(id) ? `${names.get(id)}, ${name}` : name)
    return names
  }, [manuscripts])
  const context = useMemo<FileTreeContextValue>(
    () => ({
      projectId,
      colors,
      listStyle,
      isPreviewed,
      contentsOf,
      previewColor: (folder, color) => colors.preview(tree.current, folder, color),
      setFolderOpen,
      rename,
    }),
    [projectId, colors, listStyle, isPreviewed, contentsOf, setFolderOpen, rename],
  )
  return (
    <FileTreeContext value={context}>
      <ItemTree
        ref={tree}
        label={t('common.segments')}
        items={items}
        containerType="folder"
        openIds={useAtomValue(openFoldersAtom)}
        setOpen={setFolderOpen}
        renamingKey={renamingKey}
        rename={rename}
        onMove={({ itemType: type, id }, drop) => move({ from: { type, id }, to: toTarget(drop) })}
        renderRow={props => <FileRow {...props} />}
      />
    </FileTreeContext>
  )
}

const toTarget = ({ parentId, index }: TreeDrop): FileTreeTarget =>
  index === undefined
    ? { type: 'folder', id: parentId! }
    : { type: 'reorder-zone', parentFolderId: parentId, index }
