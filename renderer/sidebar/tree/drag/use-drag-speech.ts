import type { Active, DndContextProps, Over } from '@dnd-kit/core'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMemo } from 'react'

const textOf = (thing: Active | Over | null, name: 'name' | 'place'): string | undefined =>
  thing?.data.current?.[name]

/** Says where a row is carried, for those who cannot see it. */
export function useDragSpeech(): DndContextProps['accessibility'] {
  const { t } = useTranslation()
  return useMemo(() => {
    const nameOf = (active: Active) => textOf(active, 'name') ?? ''
    const placeOf = (over: Over | null) => textOf(over, 'place') ?? t('sidebar.drag.nowhere')
    return {
      screenReaderInstructions: { draggable: t('sidebar.drag.instructions') },
      announcements: {
        onDragStart: ({ active }) => t('sidebar.drag.lifted', { name: nameOf(active) }),
        onDragOver: ({ over }) => placeOf(over),
        onDragCancel: ({ active }) => t('sidebar.drag.kept', { name: nameOf(active) }),
        onDragEnd: ({ active, over }) =>
          over
            ? t('sidebar.drag.moved', { name: nameOf(active), place: placeOf(over) })
            : t('sidebar.drag.kept', { name: nameOf(active) }),
      },
    }
  }, [t])
}
