import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom } from 'jotai'

export const COLUMN_BORDER_STYLES = ['dashed', 'solid', 'none'] as const
export const COLUMN_COLOR_MODES = ['none', 'tint', 'flat', 'border-only'] as const

export type KanbanViewPreferences = {
  readonly showEmptyColumns: boolean
  readonly showNestedNotes: boolean
  readonly columnBorderStyle: (typeof COLUMN_BORDER_STYLES)[number]
  readonly columnColorMode: (typeof COLUMN_COLOR_MODES)[number]
  readonly columnTintOpacity: number
}

const DEFAULTS: KanbanViewPreferences = {
  showEmptyColumns: true,
  showNestedNotes: false,
  columnBorderStyle: 'dashed',
  columnColorMode: 'tint',
  columnTintOpacity: 0.12,
}

const storedChoices = storedAtom<Partial<KanbanViewPreferences>>('kanbanViewPreferences', {})

export const kanbanViewPreferencesAtom = atom(
  (get): KanbanViewPreferences => ({ ...DEFAULTS, ...get(storedChoices) }),
  (get, set, change: Partial<KanbanViewPreferences>) =>
    set(storedChoices, { ...get(storedChoices), ...change }),
)
