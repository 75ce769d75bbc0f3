/*
 * Keeps the last known displays and finds the one that suits a rectangle. `refresh` replaces the
 * list before it tells listeners, so they read the new state; until it has found a display,
 * `primary` and `matching` throw.
 */
import type { WindowHelper } from '../browser/window-helper'
import { EventSource } from '../events'
import type { Display, Displays, Rectangle, Unsubscribe } from '../types'

export class DisplayList implements Displays {
  readonly #events = new EventSource<{ changed: undefined }>()
  #all: readonly Display[] = []
  #primary: Display | undefined

  async refresh(helper: WindowHelper): Promise<void> {
    const found = await helper.displays()
    this.#all = found.map(({ isPrimary: _, ...display }) => display)
    // With no display marked primary, `findIndex` gives -1 and the first display is taken instead.
    this.#primary = this.#all[found.findIndex(display => display.isPrimary)] ?? this.#all[0]
    this.#events.emit('changed', undefined)
  }

  get all(): readonly Display[] {
    return this.#all
  }

  get primary(): Display {
    if (!this.#primary) throw new Error('The displays are known once the shell is ready')
    return this.#primary
  }

  /**
   * Starts from the primary display, which therefore wins a complete tie.
   */
  matching(area: Rectangle): Display {
    return this.#all.reduce(
      (best, display) => (isBetterMatch(area, display, best) ? display : best),
      this.primary,
    )
  }

  onChanged(listener: () => void): Unsubscribe {
    return this.#events.on('changed', listener)
  }
}

function isBetterMatch(area: Rectangle, one: Display, other: Display): boolean {
  const gain = sharedArea(area, one.bounds) - sharedArea(area, other.bounds)
  // Distance decides only between equal shared areas, typically when both are zero.
  return gain > 0 || (gain === 0 && distance(area, one.bounds) < distance(area, other.bounds))
}

/** How far two ranges overlap; negative when they are apart. */
const overlap = (start: number, length: number, otherStart: number, otherLength: number) =>
  Math.min(start + length, otherStart + otherLength) - Math.max(start, otherStart)

const overlaps = (a: Rectangle, b: Rectangle) => [
  overlap(a.x, a.width, b.x, b.width),
  overlap(a.y, a.height, b.y, b.height),
]

/**
 * Without the clamp, two negative overlaps would multiply to a positive area.
 */
const sharedArea = (a: Rectangle, b: Rectangle) =>
  overlaps(a, b).reduce((product, length) => product * Math.max(0, length), 1)

/**
 * Gaps of 30 across and 40 down give 50; overlapping directions count as 0.
 */
const distance = (a: Rectangle, b: Rectangle) =>
  Math.hypot(...overlaps(a, b).map(length => Math.max(0, -length)))
