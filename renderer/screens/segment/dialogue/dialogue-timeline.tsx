import type { SpeakerOf } from '@pages/features/dialogue/use-speakers'
import { ZoomButtons } from '@pages/features/dialogue/zoom-buttons'
import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DialogueLine, lineKey } from '@shared/dialogue/dialogue-lines'
import { type CSSProperties, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { buildLanes, type Marker } from './timeline-lanes'
import type { DialogueTurn } from './use-dialogue-turns'
import './dialogue-timeline.css'

type Choosing = {
  /** The `lineKey` of the selected turn. */
  readonly selectedKey: string | null
  readonly onChoose: (line: DialogueLine) => void
}

type Props = Choosing & { readonly turns: readonly DialogueTurn[]; readonly speakerOf: SpeakerOf }

const TRACK_PADDING = 12
/** Beyond this, zooming in goes on only while it can still part turns. */
const USUAL_MAX_ZOOM = 8

/** Who speaks where in a segment: a lane for each speaker. */
export function DialogueTimeline({ turns, speakerOf, ...choosing }: Props) {
  const { t } = useTranslation()
  const surface = useSurface('secondary-sidebar')
  const [size, sizeRef] = useElementSize()
  const selected = turns.find(({ line }) => lineKey(line) === choosing.selectedKey)
  const { zoom, zoomTo, viewport } = useTrackZoom(selected?.position)
  const trackWidth = Math.max(1, (size?.width ?? 200) * zoom - 2 * TRACK_PADDING)
  const lanes = useMemo(() => buildLanes(turns, trackWidth), [turns, trackWidth])
  const isCrowded = lanes.some(({ markers }) => markers.some(marker => marker.length > 1))
  const colorOf = (id: number | null) =>
    ({ '--speaker': colorForSurface(speakerOf(id).color, surface) }) as CSSProperties
  return (
    <section className="dialogue-timeline" aria-label={t('concept.segmentVoices.timeline')}>
      <header className="flex items-center gap-2 text-muted-foreground">
        <span className="truncate">{t('concept.segmentVoices.timeline')}</span>
        <ZoomButtons
          onZoomOut={zoom > 1 ? () => zoomTo(zoom / 2) : undefined}
          onZoomIn={zoom < USUAL_MAX_ZOOM || isCrowded ? () => zoomTo(zoom * 2) : undefined}
          onFit={() => zoomTo(1)}
        />
      </header>
      <div className="flex min-h-0 items-start overflow-y-auto">
        <ul className="max-w-[28%] min-w-16 flex-none">
          {lanes.map(({ speakerId }) => (
            <li
              key={speakerId}
              className="timeline-speaker"
              style={colorOf(speakerId)}
              title={speakerOf(speakerId).label}
            >
              {speakerOf(speakerId).label}
            </li>
          ))}
        </ul>
        <div ref={sizeRef} className="min-w-0 flex-1">
          <div ref={viewport} className="overflow-x-auto">
            <div style={{ width: `${zoom * 100}%`, paddingInline: TRACK_PADDING }}>
              {lanes.map(({ speakerId, markers }) => (
                <div key={speakerId} className="timeline-lane" style={colorOf(speakerId)}>
                  {markers.map(marker => (
                    <TimelineMarker
                      key={lineKey(marker[0].line)}
                      {...choosing}
                      marker={marker}
                      speaker={speakerOf(speakerId).label}
                    />
                  ))}
                </div>
              ))}
              <div aria-hidden="true" className="timeline-ruler">
                {[t('common.shared.start'), '25%', '50%', '75%', t('common.shared.end')].map(
                  label => (
                    <span key={label}>{label}</span>
                  ),
                )}
              </div>
            </div>
          </div>
        </div>
      </div>
    </section>
  )
}

/** Zooming keeps the selected turn in the middle, else what was there. */
function useTrackZoom(selectedPosition: number | undefined) {
  const viewport = useRef<HTMLDivElement>(null)
  const [view, setView] = useState({ zoom: 1, anchor: 0.5 })
  useLayoutEffect(() => {
    const element = viewport.current!
    element.scrollLeft = view.anchor * element.scrollWidth - element.clientWidth / 2
  }, [view])
  const zoomTo = (zoom: number) => {
    const { scrollLeft, clientWidth, scrollWidth } = viewport.current!
    setView({ zoom, anchor: selectedPosition ?? (scrollLeft + clientWidth / 2) / scrollWidth })
  }
  return { zoom: view.zoom, zoomTo, viewport }
}

type MarkerProps = Choosing & { readonly marker: Marker; readonly speaker: string }

function TimelineMarker({ marker, speaker, selectedKey, onChoose }: MarkerProps) {
  const { t } = useTranslation()
  const [{ line: first, position }] = marker
  const shared = {
    className: 'dialogue-marker',
    style: { left: `${position * 100}%` },
    'aria-pressed': marker.some(({ line }) => lineKey(line) === selectedKey),
  }
  if (marker.length === 1) {
    return (
      <button
        type="button"
        {...shared}
        title={first.text}
        aria-label={`${speaker}: ${first.text}`}
        onClick={() => onChoose(first)}
      />
    )
  }
  const label = t('concept.segmentVoices.nearbyTurns', { speaker, count: marker.length })
  return (
    <DropdownMenu>
      <DropdownMenuTrigger {...shared} title={label} aria-label={label}>
        {marker.length}
      </DropdownMenuTrigger>
      <DropdownMenuContent className="max-w-72">
        {marker.map(({ line }) => (
          <DropdownMenuItem
            key={lineKey(line)}
            aria-label={`${speaker}: ${line.text}`}
            onClick={() => onChoose(line)}
          >
            <span className="truncate">{line.text}</span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
