import { clamp } from '@shared/utils/clamp'
import { modulo } from '@shared/utils/modulo'
import { prefersReducedMotion } from '../../watch/use-media-query'
import { enabledDetentNear } from './detent-range'
import {
  type DetentMode,
  type DetentOptions,
  type ResolvedOptions,
  resolveOptions,
} from './engine-options'
import { type MovementPlan, planRelease, planSpring, transformPlan } from './movement-plan'
import { createVelocityTracker } from './velocity-tracker'

const CALM_SNAP_MS = 200
/** Below this many px/ms the position is rounded to device pixels, so that text stays sharp. */
const NEARLY_STILL = 0.05

/** A position along one axis that always comes to rest on a detent. Draws nothing itself. */
export class DetentMotion {
  options: ResolvedOptions
  /** In px, before the rubber band; detent i lies at i × item size. */
  position: number
  v = 0
  mode: DetentMode = 'idle'
  target: number
  /** Where the running plan began, in items. */
  from: number
  /** The movement comes from the writer's drag or scroll. */
  byHand = false
  isAttached = false
  readonly tracker = createVelocityTracker()

  private given: DetentOptions
  private plan: MovementPlan | null = null
  private planStart = 0
  private frame = 0
  private renderedIndex: number

  constructor(initialIndex: number, options: DetentOptions) {
    this.given = options
    this.options = resolveOptions(options)
    this.position = initialIndex * this.options.itemSize
    this.target = this.from = this.renderedIndex = initialIndex
  }

  /** The displayed position: beyond the ends it lags like a rubber band. */
  get x(): number {
    const { loop, min, max, itemSize, visibleCount, rubberBand } = this.options
    if (loop) return this.position
    const inside = clamp(this.position, min * itemSize, Math.max(min, max) * itemSize)
    const beyond = this.position - inside
    const view = itemSize * visibleCount
    const given = view * (1 - 1 / (1 + (Math.abs(beyond) * 0.55 * rubberBand) / view))
    return inside + Math.sign(beyond) * given
  }

  get index(): number {
    return Math.round(this.position / this.options.itemSize) + 0
  }

  /** Where steps count from: the target while a plan runs. */
  get heading(): number {
    return this.plan ? this.target : this.index
  }

  set(options: DetentOptions): void {
    const oldSize = this.options.itemSize
    this.given = { ...this.given, ...options }
    this.options = resolveOptions(this.given)
    if (this.options.itemSize === oldSize) return
    this.transform(this.options.itemSize / oldSize, 0)
  }

  /** Moves the coordinates by whole items without visible movement. */
  shift(items: number): void {
    this.target += items
    this.from += items
    this.renderedIndex += items
    this.transform(1, items * this.options.itemSize)
  }

  /** Reports the detents reached since the last call, then the position. */
  sync(): void {
    const { itemSize, loop, min, max, onTick, onRender } = this.options
    const nearest = Math.round(this.x / itemSize)
    const reached = loop ? nearest : clamp(nearest, min, max)
    const last = this.renderedIndex
    this.renderedIndex = reached
    for (let at = last; at !== reached; ) {
      at += Math.sign(reached - last)
      onTick?.(at, this.v)
    }
    const ratio = window.devicePixelRatio || 1
    const isStill = Math.abs(this.v) < NEARLY_STILL
    onRender?.(isStill ? Math.round(this.x * ratio) / ratio : this.x, this.v)
  }

  setMode(mode: DetentMode): void {
    if (mode === this.mode) return
    this.mode = mode
    this.options.onMode?.(mode)
  }

  /** Ends the running plan at its present position and velocity. Returns whether one was running. */
  stop(): boolean {
    if (!this.plan) return false
    const elapsed = clamp(performance.now() - this.planStart, 0, this.plan.duration)
    const { x, v } = this.plan.sample(elapsed)
    this.position = x
    this.v = v
    this.plan = null
    cancelAnimationFrame(this.frame)
    return true
  }

  goTo(index: number, animate = true): void {
    this.stop()
    this.target = index
    const to = index * this.options.itemSize
    if (!animate || !this.isAttached || prefersReducedMotion()) this.settle(to)
    else this.run(planSpring({ x: this.position, v: this.v }, to, this.options))
  }

  /** Like `goTo`, but onto an enabled detent, and the shorter way round in a loop. */
  scrollTo(index: number, animate = true, direction = 1): void {
    const { loop, count } = this.options
    const detent = enabledDetentNear(Math.round(index), direction, this.options)
    if (detent === undefined) return
    const ahead = modulo(detent - this.heading, count)
    this.goTo(loop ? this.heading + (ahead > count / 2 ? ahead - count : ahead) : detent, animate)
  }

  step(detents: number): void {
    const detent = enabledDetentNear(this.heading + detents, detents, this.options)
    if (detent !== undefined && (detent !== this.heading || this.mode === 'wheel'))
      this.goTo(detent)
  }

  release(velocity: number, startTime?: number, decay = this.options.decay): void {
    this.stop()
    const isCalm = prefersReducedMotion()
    const physics = { ...this.options, decay, ...(isCalm && { snapDuration: CALM_SNAP_MS }) }
    const plan = planRelease(
      this.position,
      isCalm ? 0 : velocity,
      physics.itemSize,
      physics,
      physics,
    )
    this.target = plan.index
    this.run(plan, startTime)
  }

  private transform(scale: number, offset: number) {
    this.position = this.position * scale + offset
    this.plan &&= transformPlan(this.plan, scale, offset)
    if (scale !== 1 || this.mode === 'wheel') this.tracker.reset()
    this.sync()
  }

  private run(plan: MovementPlan, startTime = Number.POSITIVE_INFINITY) {
    this.from = this.position / this.options.itemSize
    if (plan.duration <= 0) return this.settle(plan.to)
    this.plan = plan
    this.planStart = Math.min(startTime, performance.now())
    this.frame = requestAnimationFrame(this.advance)
    this.setMode(plan.sample(0).phase)
  }

  private readonly advance = (time: number) => {
    const { plan } = this
    if (!plan) return
    const elapsed = Math.max(0, time - this.planStart)
    if (elapsed >= plan.duration) return this.settle(plan.to)
    const { x, v, phase } = plan.sample(elapsed)
    this.position = x
    this.v = v
    // Requested before the callbacks, which may stop or replace the plan.
    this.frame = requestAnimationFrame(this.advance)
    this.setMode(phase)
    this.sync()
  }

  private settle(position: number) {
    this.plan = null
    this.position = position
    this.v = 0
    this.sync()
    this.setMode('idle')
    this.options.onSettle?.(this.index)
  }
}
