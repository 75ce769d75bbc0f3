/*
 * Draws one orbit and, if adding is possible, a button on it that moves to the angle of the
 * pointer. The angle is the only state; the position is computed from it and the radius, so the
 * button stays on the line when the radius changes.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { pointer } from 'd3-selection'
import { useState } from 'react'
import { pointOnOrbit } from './orbit-layout'

type Props = { readonly radius: number; readonly onAdd?: () => void }

/** The dashed line of an orbit. Under the pointer it shows a button that follows it around. */
export function OrbitRing({ radius, onAdd }: Props) {
  const { t } = useTranslation()
  // Starts at the top, where the button sits until the pointer first moves over the orbit.
  const [angle, setAngle] = useState(-Math.PI / 2)
  const { x, y } = pointOnOrbit(angle, radius)
  return (
    <g
      className="graph-orbit"
      onPointerMove={event => {
        // Measured in the group's own coordinates, so zooming and panning are already accounted
        // for and the centre is the origin.
        const [pointerX, pointerY] = pointer(event.nativeEvent, event.currentTarget)
        // The distance is dropped: a pointer at (0, 80) gives π/2, which puts the button at the
        // bottom of the orbit whatever its radius.
        setAngle(Math.atan2(pointerY, pointerX))
      }}
    >
      <circle r={radius} className="graph-orbit-line" />
      {onAdd && (
        <>
          <circle r={radius} className="graph-orbit-reach" />
          {/* biome-ignore lint/a11y/useSemanticElements: a drawing has no button element */}
          <g
            role="button"
            tabIndex={0}
            className="graph-orbit-add"
            aria-label={t('common.shared.addRelationship')}
            transform={`translate(${x} ${y})`}
            onClick={onAdd}
            onKeyDown={event => {
              // An SVG group has no built-in key handling, so both button keys are handled here.
              if (event.key !== 'Enter' && event.key !== ' ') return
              event.preventDefault()
              onAdd()
            }}
          >
            <circle r={10} />
            <path d="M-4 0h8M0-4v8" />
          </g>
        </>
      )}
    </g>
  )
}
