/*
 * Draws a project's timeline and ties together its scrolling, zooming and adding of dates. The
 * entries and the chosen concept rows pass through useTimelineLayout with the measured width,
 * which gives the scale and the rows. useAxisScroll adds the height of the main axis, and
 * findVisibleEvents picks from all of these the events that the canvas and the markers both draw.
 * Sideways movement goes through changeView, while vertical movement is the viewport's own
 * scrollTop. The Enter key, the hover point and the button of the empty state open the same dialog
 * through quickAdd.
 */
import { useSurface } from '@pages/foundation/concepts/concept-style'
import type { ProjectDateEntry } from '@pages/foundation/data/attributes/attribute-dates'
import { Button } from '@pages/foundation/kit/button'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import type { PickedDate } from '@shared/concepts/date-values'
import { type KeyboardEvent, useEffect, useMemo, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LaidOutEvent } from './layout/event-lanes'
import { CARD_HEIGHT, SIDE_MARGIN } from './layout/measures'
import { markerTop, type TimelineRow } from './layout/vertical-layout'
import { TimelineMarkers } from './markers/timeline-markers'
import { dayAt } from './quick-add/day-at'
import { QuickAddDateDialog } from './quick-add/quick-add-date-dialog'
import { ChronologyToolbar } from './toolbar/chronology-toolbar'
import { ConceptRowPicker } from './toolbar/concept-row-picker'
import { useChronologyBackground } from './toolbar/use-chronology-background'
import { useConceptRows } from './use-concept-rows'
import { ChronologyCanvas } from './view/chronology-canvas'
import { ConceptRowBand } from './view/concept-row-band'
import { EraLabels } from './view/era-labels'
import { HoverPoint } from './view/hover-point'
import { useAxisScroll } from './view/use-axis-scroll'
import { usePanAndZoom } from './view/use-pan-and-zoom'
import { useTimelineLayout } from './view/use-timeline-layout'
import { findVisibleEvents } from './view/visible-events'
import './chronology.css'

type ChronologyTimelineProps = {
  readonly projectId: number
  readonly entries: readonly ProjectDateEntry[]
  readonly calendar: Calendar
}

/** The viewport scrolls an empty spacer. The surface is sticky and renders what is in view. */
export function ChronologyTimeline({ projectId, entries, calendar }: ChronologyTimelineProps) {
  const { t } = useTranslation()
  // Both elements are kept in state and not in refs, so attaching one renders again and the hooks
  // that take it get the element instead of null.
  const [viewport, setViewport] = useState<HTMLElement | null>(null)
  const [surface, setSurface] = useState<HTMLElement | null>(null)
  // Null means that the dialog is closed. An object with a null date means that it is open with no
  // date filled in.
  const [quickAdd, setQuickAdd] = useState<{ date: PickedDate | null } | null>(null)
  const [size, measure] = useElementSize()
  // Until the first measurement both sizes are 0, and the spacer below stays hidden so that
  // nothing shows at that size.
  const { width = 0, height = 0 } = size ?? {}
  useEffect(() => measure(viewport), [measure, viewport])
  const background = useChronologyBackground(projectId)
  const conceptRows = useConceptRows(projectId)
  // The ids go in by the order of the concept rows, and the bands below rely on that order when
  // they look up their row.
  const layout = useTimelineLayout({ entries, calendar, conceptRowIds: conceptRows.ids }, width)
  const { scale, rows, mode, changeView } = layout
  const { axisScreenY: axisY, contentHeight, onScroll } = useAxisScroll(viewport, height, layout)
  const { handlers, isDragging } = usePanAndZoom(viewport, scale, changeView)
  const surfaceColor = useSurface('background')
  // Kept between renders because opening the dialog or starting a drag also renders this
  // component, and neither changes which events are in view.
  const visible = useMemo(
    () => findVisibleEvents(rows, scale, axisY, height, surfaceColor),
    [rows, scale, axisY, height, surfaceColor],
  )

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    // Enter adds a date only when the surface itself has the focus. Enter on a marker or button
    // inside it bubbles up to here and must keep its own meaning, so it goes to the pan and zoom
    // handler like other keys.
    if (event.key !== 'Enter' || event.target !== event.currentTarget)
      return handlers.onKeyDown(event)
    event.preventDefault()
    // The keyboard has no pointer position, so the day in the middle of the view is offered. Where
    // dayAt finds none, the dialog opens without a date.
    setQuickAdd({ date: dayAt(width / 2, scale, calendar)?.date ?? null })
  }

  /** Centres an event that is outside of the view. */
  const reveal = (item: LaidOutEvent, { axisOffset }: TimelineRow) => {
    // Both positions are relative to the surface: x adds the scroll of the scale, and y adds the
    // row's offset and the marker's place in its lane to the main axis.
    const x = scale.originX + item.center
    const y = axisY + axisOffset + markerTop(item)
    // In a view 1000 px wide, an event at 950 lies past 920, so the view pans by 450 and the event
    // lands at 500. An event between 80 and 920 causes no sideways movement.
    if (x < SIDE_MARGIN || x > width - SIDE_MARGIN) changeView(now => now.panned(x - width / 2))
    // In a view 600 px high, a marker at 590 lies below 572 and scrolls the viewport by 290. The
    // browser limits scrollTop, so a marker near either end of the content may stop short of the
    // middle.
    if (y < 0 || y > height - CARD_HEIGHT) viewport!.scrollTop += y - height / 2
  }

  /** Scrolls to a new row, which is the lowest and may be out of view. */
  function addConceptRow(conceptId: number) {
    // React would otherwise render after this function returns, and the next line would read a
    // scrollHeight without the new row.
    flushSync(() => conceptRows.add(conceptId))
    viewport!.scrollTop = viewport!.scrollHeight
  }

  // The local onKeyDown must stay after the spread of handlers, or theirs would replace it and
  // Enter would no longer add a date. Bands read rows[index + 1] because the first row is the main
  // one. The message of an empty timeline lets the pointer through to the surface, except on its
  // button. The dialog is mounted only while quickAdd is set, so each opening starts from its own
  // initialDate.
  return (
    <div className="relative isolate min-h-0 flex-1 overflow-hidden">
      {background.picture}
      <div
        ref={setViewport}
        className="absolute inset-0 overflow-y-auto overflow-x-hidden [overflow-anchor:none] [scrollbar-gutter:stable]"
        onScroll={onScroll}
      >
        <div hidden={!size} style={{ height: contentHeight }}>
          <section
            ref={setSurface}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys pan and zoom it, and add dates
            tabIndex={0}
            aria-label={t('chronology.surface')}
            data-testid="chronology-surface"
            data-zoom={scale.zoom}
            className={`sticky top-0 touch-pan-y select-none overflow-clip -outline-offset-2 ${isDragging ? 'cursor-grabbing' : 'cursor-grab'}`}
            style={{ height }}
            {...handlers}
            onKeyDown={onKeyDown}
          >
            <ChronologyCanvas {...{ scale, calendar, height, axisY, visible }} />
            <EraLabels scale={scale} />
            {conceptRows.shown.map((concept, index) => (
              <ConceptRowBand
                key={concept.value}
                concept={concept}
                row={rows[index + 1]!}
                mainAxisY={axisY}
                onRemove={() => conceptRows.remove(Number(concept.value))}
              />
            ))}
            <TimelineMarkers {...{ projectId, visible, calendar, mode, rows }} onReveal={reveal} />
            <HoverPoint
              {...{ surface, scale, calendar }}
              axes={rows.map(row => axisY + row.axisOffset)}
              onAdd={date => setQuickAdd({ date })}
            />
          </section>
        </div>
      </div>
      {layout.isEmpty && (
        <div className="pointer-events-none absolute inset-x-8 bottom-1/2 mb-10 grid justify-items-center gap-3 text-center">
          <p className="text-base">{t('chronology.empty')}</p>
          <Button
            variant="secondary"
            size="sm"
            className="pointer-events-auto"
            onClick={() => setQuickAdd({ date: null })}
          >
            {t('common.addDate')}
          </Button>
        </div>
      )}
      <ChronologyToolbar
        {...{ scale, changeView }}
        onFit={() => changeView(now => now.fitted(layout.placed))}
        rowPicker={
          <ConceptRowPicker
            options={conceptRows.all}
            shown={conceptRows.shown}
            onSelect={addConceptRow}
          />
        }
        appearance={background.control}
      />
      {quickAdd && (
        <QuickAddDateDialog
          projectId={projectId}
          concepts={conceptRows.all}
          initialDate={quickAdd.date}
          onClose={() => setQuickAdd(null)}
        />
      )}
    </div>
  )
}
