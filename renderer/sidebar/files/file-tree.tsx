import { useDndMonitor } from '@dnd-kit/core'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useLocation } from '@tanstack/react-router'
import { useSetAtom } from 'jotai'
import { useMemo, useRef } from 'react'
import type { ListStyle } from '../sections/sidebar-section'
import { useDropPlace } from '../tree/drag/use-drop-place'
import { SidebarVirtualTree } from '../tree/sidebar-virtual-tree'
import { handleTreeKey } from '../tree/tree-keys'
import { shareOfPath } from '../tree/tree-lines'
import { lineageOf } from '../tree/tree-rows'
import { useRowFocus } from '../tree/use-row-focus'
import { FileRow } from './file-row'
import { FileTreeContext, type FileTreeContextValue, type FileTreeRow } from './file-tree-context'
import { isOwnPlace, readFileTreeDrop } from './file-tree-drop'
import { FileTreeGap } from './file-tree-gap'
import { keyOfItem, pathOfItem, type TreeFiles } from './file-tree-items'
import { useFolderColors } from './folder-colors'
import { useMoveFileOrFolder } from './move-file-or-folder'
import { setFolderOpenAtom } from './open-folders'
import { keyOfRow, useFileTreeRows } from './use-file-tree-rows'
import { useRevealOpenSegment } from './use-reveal-open-segment'

/** Of a row and the space above it. */
const ROW_HEIGHT = 28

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
  const { rows, keys, indexes } = useFileTreeRows(files)
  const path = useLocation({ select: ({ pathname }) => pathname })
  useRevealOpenSegment(files, path)
  const active = useMemo(() => rows.find(({ item }) => pathOfItem(item) === path), [rows, path])
  const { tabStop, focusRow, onRowFocus } = useRowFocus(
    tree,
    keys,
    indexes,
    active && keyOfRow(active),
  )
  const setFolderOpen = useSetAtom(setFolderOpenAtom)
  const colors = useFolderColors()
  const rowOf = (key: string) => rows[indexes.get(key) ?? -1]
  const drop = useDropPlace(tree, rows, rowOf)
  useFileTreeDrops(rowOf)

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
  const keptIndexes = keptKeys.flatMap(key => indexes.get(key ?? '') ?? [])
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
        <SidebarVirtualTree
          items={rows}
          getKey={keyOfRow}
          estimateSize={ROW_HEIGHT}
          keptIndexes={drop ? [...keptIndexes, drop.at] : keptIndexes}
          renderItem={(row, index) => (
            <>
              {drop?.slot && drop.at === index && <FileTreeGap slot={drop.slot} below={row} />}
              <FileRow
                row={row}
                isDropPlace={drop?.at === index && !drop.slot}
                pathShare={shareOfPath(row, activePath)}
                isTabStop={keyOfRow(row) === tabStop}
                isRenaming={keyOfRow(row) === renamingKey}
              />
            </>
          )}
        />
        {drop?.slot && drop.at === rows.length && <FileTreeGap slot={drop.slot} />}
      </div>
    </FileTreeContext>
  )
}

function useFileTreeDrops(rowOf: (key: string) => FileTreeRow | undefined) {
  const { mutate: move } = useMoveFileOrFolder()
  useDndMonitor({
    onDragEnd: event => {
      const wanted = readFileTreeDrop(event)
      const row = rowOf(String(event.active.id))
      if (wanted && row && !isOwnPlace(row, wanted.to)) move(wanted)
    },
  })
}
