import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import type { PickedDate } from '@shared/concepts/date-values'
import { useEffect, useState } from 'react'
import type { TimelineScale } from '../layout/timeline-scale'
import { dayAt } from '../quick-add/day-at'

/** How near to an axis the pointer must be, in px. */
const REACH = 14

type HoverPointProps = {
  readonly surface: HTMLElement | null
  readonly scale: TimelineScale
  readonly calendar: Calendar
  /** The screen position of each row's axis. */
  readonly axes: readonly number[]
  readonly onAdd: (date: PickedDate) => void
}

/** Names the day under the pointer on an axis, and offers to add a date there. */
export function HoverPoint({ surface, scale, calendar, axes, onAdd }: HoverPointProps) {
  const { t } = useTranslation()
  const pointer = usePointerOver(surface)
  const axisY = pointer && axes.find(y => Math.abs(y - pointer.y) <= REACH)
  if (!pointer || !axisY) return null
  const day = dayAt(pointer.x, scale, calendar)
  if (!day) return null
  return (
    <button
      type="button"
      data-testid="chronology-quick-add"
      aria-label={t('chronology.addDateAt', { date: day.text })}
      className="absolute z-10 grid size-5 -translate-1/2 place-items-center rounded-full bg-primary text-primary-foreground"
      style={{ left: pointer.x, top: axisY }}
      onClick={() => onAdd(day.date)}
    >
      <Glyph name="plus" size={12} />
      <span className="popup pointer-events-none absolute top-6 whitespace-nowrap px-2 py-0.5 text-xs tabular-nums">
        {day.text}
      </span>
    </button>
  )
}

/** State of this component, so that pointer moves rerender nothing else. Null over a marker and during a drag. */
function usePointerOver(surface: HTMLElement | null) {
  const [pointer, setPointer] = useState<{ x: number; y: number } | null>(null)
  useEffect(() => {
    if (!surface) return
    const onMove = (event: PointerEvent) => {
      const { left, top } = surface.getBoundingClientRect()
      const isBusy =
        surface.hasPointerCapture(event.pointerId) ||
        (event.target as Element).closest('.timeline-marker')
      setPointer(isBusy ? null : { x: event.clientX - left, y: event.clientY - top })
    }
    const listeners = new AbortController()
    surface.addEventListener('pointermove', onMove, listeners)
    surface.addEventListener('pointerleave', () => setPointer(null), listeners)
    return () => listeners.abort()
  }, [surface])
  return pointer
}
