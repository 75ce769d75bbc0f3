import { clamp } from '@shared/utils/clamp'
import { createDetentEngine, type DetentEngine } from './engine/detent-engine'
import type { DetentMode, DetentOptions } from './engine/engine-options'
import { HEADER_ROW, keyOfValue, type ListShape } from './list-shape'

/** What the wheel's effects hear after every render and change of mode. Positions are in rows. */
export type WheelFrame = {
  readonly offset: number
  readonly velocity: number
  readonly mode: DetentMode
  readonly target: number
  readonly from: number
}

/** The render window is stretched by the distance that the wheel covers in this time. */
const LOOKAHEAD_MS = 48

/** Keeps one engine on the chosen value while items and value change, and tells the owner of changes. */
export class DetentListModel<Item> {
  readonly engine: DetentEngine
  shape: ListShape<Item>
  /** The row that the wheel last rested on. */
  selectedRow: number
  /** The first and last row that exist in the document. */
  window = { first: 0, last: -1 }
  /** For the live region: the label of the item that the wheel last came to rest on. */
  announcement = ''
  rtl = false

  private reportedIndex: number
  private endReportedAt: number | null = null
  private isCommitting = false
  private isSpinning = false
  private readonly listeners = new Set<(frame: WheelFrame) => void>()
  private readonly requestRender: (isUrgent: boolean) => void

  constructor(shape: ListShape<Item>, requestRender: (isUrgent: boolean) => void) {
    const key = shape.valueKey ?? keyOfValue(shape.props.defaultValue, shape.props)
    const index = key === undefined ? -1 : shape.keys.indexOf(key)
    this.shape = shape
    this.requestRender = requestRender
    this.reportedIndex = index
    this.selectedRow = Math.max(0, index)
    this.engine = createDetentEngine(this.selectedRow, this.engineOptions())
    this.window = this.windowAround(this.selectedRow, 0)
  }

  get frame(): WheelFrame {
    const { x, v, mode, target, from } = this.engine
    return { offset: x / this.shape.itemSize, velocity: v, mode, target, from }
  }

  /** Returns a function that unsubscribes. */
  subscribe(listener: (frame: WheelFrame) => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /** Applies the props of a render; `isRtl` is the direction of the root element. */
  commit(shape: ListShape<Item>, isRtl: boolean): void {
    const old = this.shape
    this.isCommitting = true
    this.shape = shape
    if (isRtl !== this.rtl) this.requestRender(false)
    this.rtl = isRtl
    this.engine.set(this.engineOptions())
    if (old.props.loading && !shape.props.loading) this.endReportedAt = null
    if (old.keys !== shape.keys) this.followItem(old)
    this.keepInRange()
    this.followValue(old.valueKey !== shape.valueKey)
    this.engine.sync()
    this.isCommitting = false
  }

  private engineOptions(): DetentOptions {
    const { props, count, itemSize, visibleCount, loop, min, max, isRestable, labelOf } = this.shape
    return {
      ...props,
      ...{ count, itemSize, visibleCount, loop, min, max },
      rtl: this.rtl,
      isEnabled: isRestable,
      getLabel: labelOf,
      onRender: (position, velocity) => this.onRender(position / itemSize, velocity),
      onMode: mode => this.onMode(mode),
      onTick: (row, velocity) => this.onTick(row, velocity),
      onSettle: row => this.onSettle(row),
    }
  }

  /** Keeps the centered item centered when others come or go before it. */
  private followItem(old: ListShape<Item>) {
    const { engine, shape } = this
    const oldIndex = old.itemIndexAt(engine.index)
    if (oldIndex === null) return
    const index = shape.keys.indexOf(old.keys[oldIndex]!)
    if (index === -1) {
      if (engine.mode === 'idle' && shape.count > 0)
        this.moveTo(Math.min(oldIndex, shape.count - 1), false)
      return
    }
    if (this.reportedIndex !== -1)
      this.reportedIndex = shape.keys.indexOf(old.keys[this.reportedIndex]!)
    if (index === shape.itemIndexAt(engine.index)) return
    const distance = index - engine.index
    this.selectedRow += distance
    engine.shift(distance)
    this.requestRender(false)
  }

  private keepInRange() {
    const { loop, count, hasHeader, min, max, loadingRow } = this.shape
    const { index, mode } = this.engine
    if (loop || mode !== 'idle' || (count === 0 && !hasHeader)) return
    const row = index === loadingRow ? count - 1 : clamp(index, min, max)
    if (row !== index) this.engine.goTo(row, false)
  }

  /** Goes to a new value, and back to the old one when the owner did not take a reported change. */
  private followValue(isNewValue: boolean) {
    const { valueKey, keys, itemIndexAt, isRestable, props } = this.shape
    const index = valueKey === undefined ? -1 : keys.indexOf(valueKey)
    if (index === -1) return
    const restsOn = this.engine.mode === 'idle' ? itemIndexAt(this.engine.index) : null
    const isRefused = restsOn !== null && restsOn !== index && isRestable(index)
    if (isNewValue ? index === this.reportedIndex : !isRefused) return
    this.reportedIndex = index
    this.moveTo(index, props.animate ?? true)
  }

  private moveTo(row: number, animate: boolean) {
    this.engine.byHand = false
    this.engine.scrollTo(row, animate)
  }

  private windowAround(offset: number, velocity: number) {
    const { visibleCount, itemSize, props } = this.shape
    const reach = (visibleCount - 1) / 2 + (props.overscan ?? 3)
    const ahead = clamp(
      Math.round((velocity * LOOKAHEAD_MS) / itemSize),
      -visibleCount,
      visibleCount,
    )
    return {
      first: Math.floor(offset - reach) + Math.min(0, ahead),
      last: Math.ceil(offset + reach) + Math.max(0, ahead),
    }
  }

  private onRender(offset: number, velocity: number) {
    const { visibleCount, loop, count, props } = this.shape
    const needed = (visibleCount - 1) / 2 + Math.min(1, props.overscan ?? 3)
    if (offset - needed < this.window.first || offset + needed > this.window.last) {
      this.window = this.windowAround(offset, velocity)
      this.requestRender(this.engine.mode !== 'idle' && !this.isCommitting)
    }
    const isNearEnd = !loop && count > 0 && offset >= count - 1 - (props.endReachedThreshold ?? 5)
    if (isNearEnd && !this.isCommitting && props.onEndReached && this.endReportedAt !== count) {
      this.endReportedAt = count
      props.onEndReached()
    }
    props.onScrollProgress?.(offset)
    this.notify()
  }

  private onMode(mode: DetentMode) {
    const isSpinning = mode !== 'idle'
    if (isSpinning !== this.isSpinning) {
      this.isSpinning = isSpinning
      this.shape.props[isSpinning ? 'onSpinStart' : 'onSpinEnd']?.()
    }
    this.notify()
  }

  private onTick(row: number, velocity: number) {
    const { props, itemIndexAt, isRestable } = this.shape
    const index = itemIndexAt(row)
    if (index === null) return
    props.onTick?.(index, velocity)
    if (props.changeOn === 'tick' && this.engine.byHand && isRestable(row)) this.report(index)
  }

  private onSettle(row: number) {
    const { props, itemIndexAt, labelOf, footerRow } = this.shape
    const index = itemIndexAt(row)
    this.selectedRow = row
    if (index !== null) {
      this.announcement = labelOf(index)
      props.onSettle?.(props.items[index]!, index)
      this.report(index)
    } else if (row === HEADER_ROW) props.onHeaderRest?.()
    else if (row === footerRow) props.onFooterRest?.()
    this.requestRender(false)
  }

  private report(index: number) {
    if (index === this.reportedIndex) return
    this.reportedIndex = index
    this.shape.props.onChange?.(this.shape.props.items[index]!, index)
  }

  private notify() {
    const { frame } = this
    for (const listener of this.listeners) listener(frame)
  }
}

/** The part of a model that effects read; it does not depend on the type of the items. */
export type WheelModel = Pick<DetentListModel<unknown>, 'engine' | 'frame' | 'subscribe'>
