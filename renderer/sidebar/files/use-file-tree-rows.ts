import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { listTreeRows } from '../tree/tree-rows'
import type { FileTreeRow } from './file-tree-context'
import { type FileTreeItem, groupFileTreeItems, keyOfItem, type TreeFiles } from './file-tree-items'
import { openFoldersAtom } from './open-folders'

export const keyOfRow = ({ item }: FileTreeRow) => keyOfItem(item)

/** The rows that show, and where each of them is. */
export function useFileTreeRows(files: TreeFiles) {
  const openFolders = useAtomValue(openFoldersAtom)
  const children = useMemo(() => groupFileTreeItems(files), [files])
  return useMemo(() => {
    const rows = listTreeRows<FileTreeItem>({
      childrenOf: parent => children.get(parent?.id ?? null) ?? [],
      isOpen: ({ itemType, id }) => (itemType === 'folder' ? Boolean(openFolders[id]) : undefined),
    })
    const keys = rows.map(keyOfRow)
    return { rows, keys, indexes: new Map(keys.map((key, index) => [key, index])) }
  }, [children, openFolders])
}
