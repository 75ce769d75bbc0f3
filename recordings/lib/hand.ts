import { setTimeout as sleep } from 'node:timers/promises'
import type { Locator, Page } from 'playwright-core'

/**
 * How far the film is. On a busy machine a second's work can take three; the film shows it in one, since
 * each picture is placed by what the hand meant to take.
 */
export class FilmClock {
  private readonly marks: { readonly real: number; readonly film: number }[] = []

  /** Does something that fills this much of the film. */
  async spend(seconds: number, action: Promise<unknown>) {
    this.mark(0)
    await action
    this.mark(seconds)
  }

  private mark(seconds: number) {
    const real = Date.now() / 1000
    const last = this.marks.at(-1) ?? { real, film: 0 }
    // waiting for the program between two actions is hardly seen
    const film = last.film + (seconds || Math.min(real - last.real, 0.1))
    this.marks.push({ real, film })
  }

  /** Seconds of the film at a moment of real time. */
  at(real: number): number {
    const next = this.marks.findIndex(mark => mark.real > real)
    if (next === 0) return this.marks[0]!.film
    const after = this.marks[next]
    if (!after) return this.marks.at(-1)!.film
    const before = this.marks[next - 1]!
    const part = (real - before.real) / (after.real - before.real)
    return before.film + part * (after.film - before.film)
  }
}

type Point = { readonly x: number; readonly y: number }

const STEP_SECONDS = 1 / 60

/** Moves the pointer and types at a pace that a viewer can follow. */
export class Hand {
  readonly clock = new FilmClock()
  private at: Point = { x: 640, y: 420 }

  constructor(private readonly page: Page) {}

  /** Lets the viewer read. */
  rest = (seconds = 0.6) => this.clock.spend(seconds, sleep(seconds * 1000))

  /** To the middle of an element, or to a place in it, counted from its top left corner. */
  async pointAt(target: Locator, position?: Point) {
    await target.scrollIntoViewIfNeeded()
    const box = await target.boundingBox()
    if (!box) throw new Error(`Nothing to point at: ${target}`)
    const { x, y } = position ?? { x: box.width / 2, y: box.height / 2 }
    await this.moveTo({ x: box.x + x, y: box.y + y })
  }

  async moveTo(end: Point) {
    const start = this.at
    const distance = Math.hypot(end.x - start.x, end.y - start.y)
    const steps = Math.max(1, Math.round((0.2 + distance * 0.0006) / STEP_SECONDS))
    for (let step = 1; step <= steps; step += 1) {
      const part = eased(step / steps)
      const x = start.x + (end.x - start.x) * part
      const y = start.y + (end.y - start.y) * part
      const move = Promise.all([this.page.mouse.move(x, y), sleep(STEP_SECONDS * 1000)])
      await this.clock.spend(STEP_SECONDS, move)
    }
    this.at = end
  }

  async click(target: Locator, { position, times = 1 }: { position?: Point; times?: number } = {}) {
    await target.waitFor()
    await this.pointAt(target, position)
    await this.rest(0.15)
    await this.page.mouse.click(this.at.x, this.at.y, { clickCount: times })
    await this.rest(0.35)
  }

  async rightClick(target: Locator) {
    await this.pointAt(target)
    await this.page.mouse.click(this.at.x, this.at.y, { button: 'right' })
    await this.rest(0.35)
  }

  /** Drags one element onto another. Rows do not react to the pointer while one is dragged. */
  async drag(from: Locator, to: Locator, position?: Point) {
    await this.pointAt(from)
    await this.page.mouse.down()
    await this.rest(0.2)
    await this.pointAt(to, position)
    await this.rest(0.4)
    await this.page.mouse.up()
    await this.rest()
  }

  /** Through these places of the window, with the button held. */
  async stroke(from: Point, ...through: readonly Point[]) {
    await this.moveTo(from)
    await this.page.mouse.down()
    for (const point of through) await this.moveTo(point)
    await this.page.mouse.up()
    await this.rest(0.3)
  }

  async type(text: string) {
    for (const character of text) {
      await this.clock.spend(0.045, this.page.keyboard.type(character))
    }
    await this.rest(0.3)
  }

  async press(keys: string) {
    await this.page.keyboard.press(keys)
    await this.rest(0.35)
  }
}

const eased = (part: number) => (part < 0.5 ? 2 * part * part : 1 - (2 - 2 * part) ** 2 / 2)
