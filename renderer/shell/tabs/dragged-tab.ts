import type { PaneRef } from '@pages/workspace/tabs/workspace-tab'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import { atom } from 'jotai'
import type { DragEvent } from 'react'

const TAB_DRAG_TYPE = 'application/x-larkspine-tab'

/** The page of the dragged tab. `DataTransfer` can't be read before the drop. */
export const draggedTabAtom = atom<PaneRef | null>(null)

export function writeDraggedTab({ dataTransfer }: DragEvent, page: PaneRef): void {
  dataTransfer.effectAllowed = 'move'
  dataTransfer.setData(TAB_DRAG_TYPE, JSON.stringify(page))
}

export function readDraggedTab({ dataTransfer }: DragEvent): PaneRef | null {
  const page = parseJson(dataTransfer.getData(TAB_DRAG_TYPE))
  return isRecord(page) && typeof page.url === 'string' && typeof page.name === 'string'
    ? { url: page.url, name: page.name }
    : null
}
