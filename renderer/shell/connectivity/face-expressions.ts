/*
 * Holds the data behind the face: the shape of the eyes, the movements, the named expressions and
 * the look of each connectivity state. A state leads to an expression name and an optional hue,
 * and the name leads to a pose and its motions. Nothing here runs; the drawing and motion code
 * read these values.
 */
import type { ConnectivityState } from '@pages/features/sync/connectivity-state'

/** In the units of the 24 by 24 drawing. A lid at `OPEN` covers nothing. */
export type Pose = {
  /**
   * Added on each side, so 0.3 moves the eyes 0.6 further apart in total.
   */
  readonly spread: number
  /**
   * Positive values move the eyes down.
   */
  readonly dy: number
  readonly rx: number
  readonly ry: number
  /**
   * A larger value lowers the upper lid, whose edge lies at `top - 4` from the eye's centre. With
   * 4 it covers the upper half, as in the sleeping face.
   */
  readonly top: number
  /**
   * Where the lower lid begins; a smaller value raises it.
   */
  readonly bottom: number
  /** Of the upper lids, in degrees. */
  readonly tilt: number
}

export type Movement = {
  readonly part: 'head' | 'eyes'
  /**
   * Keyframes spread evenly over the duration: five of them fall at 0, 25, 50, 75 and 100 percent.
   * Beginning and ending on 'none' avoids a jump.
   */
  readonly transforms: readonly string[]
  readonly durationMs: number
  /** Else it plays once, when the expression is entered. */
  readonly loops?: boolean
}

export type Expression = {
  readonly pose: Pose
  readonly blinks?: boolean
  readonly followsPointer?: boolean
  readonly movement?: Movement
}

/**
 * The lids end 4 units above and below the centre, clear of an eye 2.8 high. The other poses
 * spread this one and change only what differs.
 */
const OPEN: Pose = { spread: 0, dy: 0, rx: 2, ry: 2.8, top: 0, bottom: 4, tilt: 0 }

const hop: Movement = {
  part: 'head',
  transforms: ['none', 'translateY(-2px)', 'none', 'translateY(-0.7px)', 'none'],
  durationMs: 520,
}

/** The calm face never moves by itself: it is in sight while the writer types. */
export const EXPRESSIONS = {
  calm: { pose: OPEN, followsPointer: true },
  asleep: { pose: { ...OPEN, dy: 1, rx: 2.5, ry: 1.5, top: 4 } },
  busy: {
    pose: { ...OPEN, ry: 2.2 },
    movement: {
      part: 'eyes',
      transforms: ['none', 'translateX(1.5px)', 'none', 'translateX(-1.5px)', 'none'],
      durationMs: 1800,
      loops: true,
    },
  },
  glad: { pose: { ...OPEN, dy: 0.5, rx: 2.6, bottom: 0.4 }, blinks: true, movement: hop },
  surprised: { pose: { ...OPEN, spread: 0.3, rx: 2.7, ry: 3.2 }, blinks: true, movement: hop },
  worried: {
    pose: { ...OPEN, dy: 0.5, rx: 2.3, ry: 3, top: 2.6, tilt: 20 },
    blinks: true,
    followsPointer: true,
    movement: {
      part: 'head',
      transforms: ['none', 'rotate(-8deg)', 'rotate(6deg)', 'none'],
      durationMs: 480,
    },
  },
} satisfies Record<string, Expression>

type Look = { readonly expression: keyof typeof EXPRESSIONS; readonly hue?: string }

/**
 * The record type demands an entry for each state. A look without a hue leaves the face in the
 * surrounding text colour.
 */
export const LOOK_BY_STATE: Readonly<Record<ConnectivityState, Look>> = {
  idle: { expression: 'calm' },
  online: { expression: 'busy' },
  offline: { expression: 'asleep' },
  syncing: { expression: 'busy' },
  'sync-ready': { expression: 'glad', hue: '#4c9be8' },
  'sync-restored': { expression: 'surprised', hue: '#4c9be8' },
  'sync-attention': { expression: 'surprised', hue: '#e8a33d' },
  'sync-unavailable': { expression: 'worried', hue: '#e5655a' },
}
