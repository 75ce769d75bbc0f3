import type { DndContextProps, DragOverEvent } from '@dnd-kit/core'
import { useTranslation } from '../../texts/translate'

type Position = Pick<DragOverEvent, 'active' | 'over'>

/** Announcements for screen readers while a row is dragged. dnd-kit's own texts are English and contain ids. */
export function useSortableSpeech(
  /** Where the row would land, counted from 1; null when that is no place of the list. */
  placeOf: (position: Position) => number | null,
): DndContextProps['accessibility'] {
  const { t } = useTranslation()
  const sayPlace = (position: Position) => {
    const place = placeOf(position)
    return place === null ? undefined : t('ui.sortable.place', { place })
  }
  return {
    screenReaderInstructions: { draggable: t('sidebar.drag.instructions') },
    announcements: {
      onDragStart: () => undefined,
      onDragOver: sayPlace,
      onDragEnd: sayPlace,
      onDragCancel: () => undefined,
    },
  }
}
