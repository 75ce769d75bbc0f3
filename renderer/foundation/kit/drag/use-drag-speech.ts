import type { Active, DndContextProps, Over } from '@dnd-kit/core'
import { useMemo } from 'react'
import { translate, useTranslation } from '../../texts/translate'

/** The `data` of draggables and droppables, for screen readers. */
export type SpokenDrag = { readonly name: string }
export type SpokenPlace = {
  /** A sentence. Rows that swap places have one for each direction. */
  readonly place: string | { readonly before: string; readonly after: string }
  /** The draggable after this place. Dropping that one here changes nothing. */
  readonly nextId?: string
}

const isOwnPlace = ({ id }: Active, over: Over | null) =>
  over !== null && [over.id, over.data.current?.nextId].includes(id)

export const besideRow = (name: string): SpokenPlace => ({
  place: {
    before: translate('sidebar.drag.before', { name }),
    after: translate('sidebar.drag.after', { name }),
  },
})

function sayPlace({ rect }: Active, over: Over | null): string {
  const { place } = (over?.data.current ?? {}) as Partial<SpokenPlace>
  if (!place) return translate('sidebar.drag.nowhere')
  if (typeof place === 'string') return place
  const { initial, translated } = rect.current
  const isBehind =
    initial &&
    translated &&
    (translated.top > initial.top + 1 || translated.left > initial.left + 1)
  return isBehind ? place.after : place.before
}

/** Announcements for screen readers during a drag. */
export function useDragSpeech(instructions?: string): DndContextProps['accessibility'] {
  const { t } = useTranslation()
  return useMemo(() => {
    const nameOf = (active: Active) => (active.data.current as Partial<SpokenDrag>)?.name ?? ''
    const kept = (active: Active) => t('sidebar.drag.kept', { name: nameOf(active) })
    /** Announced together with the first place, which would otherwise interrupt it. */
    let lifted = ''
    return {
      screenReaderInstructions: { draggable: instructions ?? t('sidebar.drag.instructions') },
      announcements: {
        onDragStart: ({ active }) => {
          lifted = t('sidebar.drag.lifted', { name: nameOf(active) })
          return lifted
        },
        onDragOver: ({ active, over }) => {
          const start = lifted
          lifted = ''
          if (isOwnPlace(active, over)) return start || t('sidebar.drag.ownPlace')
          return `${start} ${sayPlace(active, over)}`.trim()
        },
        onDragCancel: ({ active }) => kept(active),
        onDragEnd: ({ active, over }) =>
          !over || isOwnPlace(active, over)
            ? kept(active)
            : t('sidebar.drag.moved', { name: nameOf(active), place: sayPlace(active, over) }),
      },
    }
  }, [t, instructions])
}
