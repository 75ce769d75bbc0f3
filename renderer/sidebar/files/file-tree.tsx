import { useDndMonitor } from '@dnd-kit/core'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useLocation } from '@tanstack/react-router'
import { useSetAtom } from 'jotai'
import { useMemo, useRef } from 'react'
import type { ListStyle } from '../sections/sidebar-section'
import { SidebarTreeList } from '../tree/sidebar-tree-list'
import { handleTreeKey } from '../tree/tree-keys'
import { shareOfPath } from '../tree/tree-lines'
import { lineageOf } from '../tree/tree-rows'
import { useRowFocus } from '../tree/use-row-focus'
import { FileRow } from './file-row'
import { FileTreeContext, type FileTreeContextValue } from './file-tree-context'
import { readFileTreeDrop } from './file-tree-drop'
import { keyOfItem, pathOfItem, type TreeFiles } from './file-tree-items'
import { useFolderColors } from './folder-colors'
import { useMoveFileOrFolder } from './move-file-or-folder'
import { setFolderOpenAtom } from './open-folders'
import { RootDropTarget } from './root-drop-target'
import { keyOfRow, useFileTreeRows } from './use-file-tree-rows'

/** Of a row and the space above it. */
const ROW_HEIGHT = 28

type FileTreeProps = {
  readonly projectId: number
  readonly files: TreeFiles
  readonly listStyle: ListStyle
  readonly isPreviewed: boolean
  readonly renamingKey: string | null
  readonly rename: (key: string | null) => void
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
  const { rows, indexes } = useFileTreeRows(files)
  const path = useLocation({ select: ({ pathname }) => pathname })
  const active = useMemo(() => rows.find(({ item }) => pathOfItem(item) === path), [rows, path])
  const { tabStop, focusRow, onRowFocus } = useRowFocus(
    tree,
    key => indexes.has(key),
    active && keyOfRow(active),
    rows[0] && keyOfRow(rows[0]),
  )
  const setFolderOpen = useSetAtom(setFolderOpenAtom)
  const colors = useFolderColors()
  useFileTreeDrops()

  const context = useMemo<FileTreeContextValue>(
    () => ({
      projectId,
      colors,
      listStyle,
      isPreviewed,
      previewColor: (folder, color) => colors.preview(tree.current, folder, color),
      setFolderOpen,
      rename,
    }),
    [projectId, colors, listStyle, isPreviewed, setFolderOpen, rename],
  )
  const activePath = lineageOf(active ?? null)
  const keptKeys = [tabStop, renamingKey, ...activePath.map(keyOfRow)]
  return (
    <FileTreeContext value={context}>
      <div
        ref={tree}
        role="tree"
        aria-label={t('common.segments')}
        aria-description={t('sidebar.drag.instructions')}
        className="sidebar-tree"
        onFocus={onRowFocus}
        onKeyDown={event =>
          handleTreeKey(event, {
            rows,
            getKey: keyOfItem,
            focus: focusRow,
            setOpen: ({ id }, isOpen) => setFolderOpen(id, isOpen),
            rename: item => rename(keyOfItem(item)),
          })
        }
      >
        <SidebarTreeList
          items={rows}
          getKey={keyOfRow}
          estimateSize={ROW_HEIGHT}
          keptIndexes={keptKeys.flatMap(key => indexes.get(key ?? '') ?? [])}
          renderItem={(row, index) => (
            <FileRow
              row={row}
              above={rows[index - 1]}
              isLast={index === rows.length - 1}
              pathShare={shareOfPath(row, activePath)}
              isTabStop={keyOfRow(row) === tabStop}
              isRenaming={keyOfRow(row) === renamingKey}
            />
          )}
        />
      </div>
      <RootDropTarget tree={tree} />
    </FileTreeContext>
  )
}

function useFileTreeDrops() {
  const { mutate: move } = useMoveFileOrFolder()
  useDndMonitor({
    onDragEnd: event => {
      const wanted = readFileTreeDrop(event)
      if (wanted) move(wanted)
    },
  })
}
