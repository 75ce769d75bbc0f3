/*
 * Draws the connectivity state as a small SVG face and sets it in motion. The state picks an
 * expression and perhaps a hue; the expression's pose shapes the eyes, which a mask cuts out of
 * the head, and its other fields decide which motions run. The motions act directly on the head
 * and eyes groups through refs, so they cause no rendering. With reduced motion the pose and
 * colour still change, but nothing moves.
 */
import type { ConnectivityState } from '@pages/features/sync/connectivity-state'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { cssColorToHex, readableSidebarColor } from '@pages/foundation/themes/page-colors'
import { type CSSProperties, useEffect, useId, useRef } from 'react'
import { EXPRESSIONS, type Expression, LOOK_BY_STATE, type Pose } from './face-expressions'
import { blinkNowAndThen, followPointer, playMovement } from './face-motion'

interface ConnectivityFaceProps {
  state: ConnectivityState
  surface: keyof typeof SURFACE_TOKENS
  size?: number
}

/**
 * Theme tokens for what lies behind the face; the tone is made readable against that colour.
 */
const SURFACE_TOKENS = { shell: 'shell-background', muted: 'muted' } as const
const MIN_CONTRAST = 3
/**
 * Distance of each eye from the middle, before the pose's `spread`. With a spread of 0 the eyes
 * sit at x = 12 - 4.4 = 7.6 and 12 + 4.4 = 16.4.
 */
const EYE_SPACING = 4.4

/** A small face for the state of sync and network. Its control says the same in words. */
export function ConnectivityFace({ state, surface, size = 16 }: ConnectivityFaceProps) {
  const { expression: name, hue } = LOOK_BY_STATE[state]
  const expression: Expression = EXPRESSIONS[name]
  const { head, eyes } = useFaceMotion(expression)
  // Two faces can be on the page at once, in the header and in the open popover, so each needs its
  // own mask id. Characters that could upset the `url(#...)` reference are stripped from the
  // generated id.
  const maskId = `connectivity-face-${useId().replace(/[^\w-]/g, '')}`
  const background = cssColorToHex(useThemeTokenValue(SURFACE_TOKENS[surface]))
  // States without a hue pass undefined here. When no tone comes back, the face takes the text
  // colour around it.
  const tone = readableSidebarColor(hue, {
    sidebarBackground: background,
    minContrast: MIN_CONTRAST,
  })
  return (
    <span
      aria-hidden="true"
      data-connectivity-state={state}
      data-expression={name}
      className="inline-flex text-(--connectivity-tone) transition-colors duration-300 ease-out"
      style={{ '--connectivity-tone': tone ?? 'currentColor' } as CSSProperties}
    >
      <svg aria-hidden="true" viewBox="0 0 24 24" width={size} height={size} overflow="visible">
        <mask id={maskId}>
          <rect width="24" height="24" fill="white" />
          <g ref={eyes} style={{ transformOrigin: `12px ${12 + expression.pose.dy}px` }}>
            <Eye side={-1} pose={expression.pose} />
            <Eye side={1} pose={expression.pose} />
          </g>
        </mask>
        <g ref={head} style={{ transformOrigin: '12px 12px' }}>
          <rect
            x="0.5"
            y="2.5"
            width="23"
            height="19"
            rx="7"
            fill="currentColor"
            mask={`url(#${maskId})`}
          />
        </g>
      </svg>
    </span>
  )
}

/** In the mask, black is cut out of the head and the white lids cover it again. */
function Eye({ side, pose }: { side: -1 | 1; pose: Pose }) {
  // The upper lid ends at `top - 4` and the lower one begins at `bottom`, both measured from the
  // eye's centre. For a `top` of 2.6 the lid reaches down to -1.4, hiding the upper part of an eye
  // that starts at -3. Multiplying the tilt by `side` mirrors it between the two eyes.
  const { spread, dy, rx, ry, top, bottom, tilt } = pose
  return (
    <g transform={`translate(${12 + side * (EYE_SPACING + spread)} ${12 + dy})`} fill="white">
      <ellipse rx={rx} ry={ry} fill="black" />
      <rect x="-3.8" y={top - 8} width="7.6" height="4" transform={`rotate(${side * tilt})`} />
      <rect x="-3.8" y={bottom} width="7.6" height="4" />
    </g>
  )
}

function useFaceMotion(expression: Expression) {
  const head = useRef<SVGGElement>(null)
  const eyes = useRef<SVGGElement>(null)
  // Starts as the first expression, so a movement that plays once is not played when the face
  // first appears.
  const lastShown = useRef(expression)
  const isStill = useReducedMotion()
  useEffect(() => {
    const hasChanged = lastShown.current !== expression
    // Stored before the early return, so a change that happened under reduced motion is not played
    // later when motion is allowed again.
    lastShown.current = expression
    if (isStill || !head.current || !eyes.current) return
    const parts = { head: head.current, eyes: eyes.current }
    const { movement, blinks, followsPointer } = expression
    // Expressions are compared by identity. Two states that share one, such as 'online' and
    // 'syncing', don't restart the effect, and a looping movement runs on without a jump.
    const stops = [
      movement && (movement.loops || hasChanged) && playMovement(parts, movement),
      blinks && blinkNowAndThen(parts),
      followsPointer && followPointer(parts),
    ]
    return () => {
      for (const stop of stops) if (stop) stop()
    }
  }, [expression, isStill])
  return { head, eyes }
}
