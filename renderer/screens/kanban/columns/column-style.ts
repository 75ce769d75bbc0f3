import { DEFAULT_LABEL_COLOR } from '@shared/labels/label-record'
import type { CSSProperties } from 'react'
import type { KanbanViewPreferences } from '../view-preferences'

export function columnShellStyle(stored: string | null, view: KanbanViewPreferences) {
  const { columnBorderStyle: border, columnColorMode: mode } = view
  const color = stored?.trim() || DEFAULT_LABEL_COLOR
  const at = (opacity: number) =>
    `color-mix(in oklab, ${color} ${Math.round(opacity * 100)}%, transparent)`
  const looks = {
    none: { background: 'var(--wash)', line: 'var(--border)' },
    tint: { background: at(view.columnTintOpacity), line: at(0.65) },
    flat: { background: color, line: at(0.65) },
    'border-only': { background: 'transparent', line: color },
  }
  const { background, line } = looks[mode]
  return {
    '--column': color,
    backgroundColor: background,
    borderStyle: border === 'none' ? 'solid' : border,
    borderColor: border === 'none' ? 'transparent' : line,
    color: mode === 'flat' ? `contrast-color(${color})` : undefined,
  } as CSSProperties
}
