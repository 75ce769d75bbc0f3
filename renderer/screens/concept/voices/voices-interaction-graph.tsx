/*
 * Draws one concept in the middle of its conversation partners: an SVG layer of lines, and avatars
 * laid over it at the same coordinates, inside a viewport that scrolls. The number of partners
 * fixes the ring layout, the layout and the measured width give the scale that fits, and a zoom
 * chosen by the user replaces that scale. Places belong to partners by index, so lines and buttons
 * must both walk `partners` in the same order. The selection is held by the caller: a click or a
 * choice in the combobox only reports an id.
 */
import { SpeakerAvatar } from '@pages/features/dialogue/speaker-avatar'
import type { SpeakerLook } from '@pages/features/dialogue/use-speakers'
import { ZoomButtons } from '@pages/features/dialogue/zoom-buttons'
import { SelectionCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react'
import { FIRST_RING_SIZE, layoutVoiceRings } from './voice-rings'
import './voices.css'

export type Partner = SpeakerLook & { readonly id: number; readonly count: number }

type Props = {
  readonly center: SpeakerLook
  readonly partners: readonly Partner[]
  readonly selectedId: number | undefined
  readonly onSelect: (id: number) => void
}

const MAX_SCALE = 2
/**
 * Each step multiplies or divides, and is clamped at the limits: from 1 the scale goes to 1.25,
 * 1.5625, about 1.95 and then 2.
 */
const ZOOM_STEP = 1.25

/** A concept in the middle of those it speaks with. */
export function VoicesInteractionGraph({ center, partners, selectedId, onSelect }: Props) {
  const { t } = useTranslation()
  const [size, sizeRef] = useElementSize()
  // Null follows the fitting scale, also when the element is resized; a number stays as it is
  // until the fit button sets null again.
  const [zoom, setZoom] = useState<number | null>(null)
  const viewport = useRef<HTMLDivElement>(null)
  const { places, width, height } = layoutVoiceRings(partners.length)
  const isCrowded = partners.length > FIRST_RING_SIZE
  // `||` also replaces a measured width of 0, which would make the scale 0.
  const [viewWidth, viewHeight] = [size?.width || 300, isCrowded ? 240 : 200]
  // Never enlarges. Eight partners need 324 by 268; in a view of 300 by 200 the height decides,
  // and the scale is 200 / 268, about 0.75.
  const fit = Math.min(1, viewWidth / width, viewHeight / height)
  const scale = zoom ?? fit
  // A large graph may fit only below 0.25; then the fit itself is the lower limit, so that zooming
  // out can still reach it.
  const minScale = Math.min(fit, 0.25)
  // Rounded down, so that a fitted graph is not a fraction of a pixel larger than the viewport and
  // does not make it scroll.
  const scaled = { width: Math.floor(width * scale), height: Math.floor(height * scale) }
  // Centres the graph before the browser paints. Each zoom step changes the scaled size and so
  // centres it again; a graph smaller than the view gives negative offsets, which the browser
  // treats as 0.
  useLayoutEffect(() => {
    viewport.current?.scrollTo((scaled.width - viewWidth) / 2, (scaled.height - viewHeight) / 2)
  }, [scaled.width, scaled.height, viewWidth, viewHeight])
  return (
    // biome-ignore lint/a11y/useSemanticElements: no form
    <div ref={sizeRef} role="group" aria-label={t('concept.voices.selectPartner')}>
      <ZoomButtons
        onZoomOut={
          scale > minScale ? () => setZoom(Math.max(minScale, scale / ZOOM_STEP)) : undefined
        }
        onZoomIn={
          scale < MAX_SCALE ? () => setZoom(Math.min(MAX_SCALE, scale * ZOOM_STEP)) : undefined
        }
        onFit={() => setZoom(null)}
      />
      <div ref={viewport} className="flex overflow-auto" style={{ height: viewHeight }}>
        <div className="relative m-auto flex-none overflow-hidden" style={scaled}>
          <div className="voices-origin" style={{ scale }}>
            <svg aria-hidden="true">
              {partners.map(({ id, color }, index) => (
                <line
                  key={id}
                  x2={places[index]!.x}
                  y2={places[index]!.y}
                  data-selected={id === selectedId || undefined}
                  style={{ '--speaker': color } as CSSProperties}
                />
              ))}
            </svg>
            <div className="voice" data-center>
              <SpeakerAvatar speaker={center} size={48} />
              <span className="voice-name">{center.label}</span>
            </div>
            {partners.map((partner, index) => (
              <PartnerButton
                key={partner.id}
                {...places[index]!}
                partner={partner}
                isSelected={partner.id === selectedId}
                onSelect={onSelect}
              />
            ))}
          </div>
        </div>
      </div>
      {isCrowded && (
        <SelectionCombobox
          options={partners.map(({ id, label }) => ({ value: id, label }))}
          value={selectedId}
          placeholder={t('concept.voices.findPartner')}
          aria-label={t('concept.voices.selectPartner')}
          onChange={value => value !== null && onSelect(Number(value))}
        />
      )}
    </div>
  )
}

type PartnerProps = Pick<Props, 'onSelect'> & {
  readonly partner: Partner
  readonly x: number
  readonly y: number
  readonly isSelected: boolean
}

/**
 * `x` and `y` are unscaled layout coordinates, since the parent element carries the scale. The
 * accessible name is the label alone, and the count goes into the description.
 */
function PartnerButton({ partner, x, y, isSelected, onSelect }: PartnerProps) {
  const { t } = useTranslation()
  const { id, label, count, color } = partner
  const description = t('concept.voices.conversationCount', { count })
  return (
    <button
      type="button"
      className="voice"
      style={{ left: x, top: y, '--speaker': color } as CSSProperties}
      title={`${label} · ${description}`}
      aria-label={label}
      aria-description={description}
      aria-pressed={isSelected}
      onClick={() => onSelect(id)}
    >
      <SpeakerAvatar speaker={partner} size={40} />
      <span className="voice-count">{count}</span>
      <span className="voice-name">{label}</span>
    </button>
  )
}
