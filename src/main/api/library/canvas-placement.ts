import {
  CANVAS_IMAGE_MAX_OFFSET,
  CANVAS_IMAGE_MAX_SIZE,
  CANVAS_IMAGE_MIN_SIZE,
  type CanvasImageFrame,
  isCanvasImageFrame,
} from '@shared/library/library-rules'

export type CanvasAnchor = {
  readonly anchor: 'top' | 'shelf'
  /** With "shelf": null is the default shelf. */
  readonly anchorShelfId?: number | null
}

type CanvasMeasures = {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** What a page sends when the writer has moved, sized or framed a picture. */
export type CanvasImageChange = Partial<CanvasMeasures & CanvasAnchor> & {
  readonly frame?: CanvasImageFrame
}

/** Where a new picture starts. */
export type CanvasImageDrop = CanvasAnchor & Pick<CanvasMeasures, 'x' | 'y' | 'width'>

/** The columns of a change; what was not sent is `undefined`. */
export type CanvasImageColumns = Partial<CanvasMeasures> & {
  readonly anchor?: 'top' | 'shelf'
  readonly anchor_shelf_id?: number | null
  readonly frame?: CanvasImageFrame
}

export function parseCanvasImagePatch(value: unknown): CanvasImageColumns {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    throw new Error('Canvas image change must be an object.')
  }
  const change = value as Readonly<Record<string, unknown>>
  return {
    x: clamped(change, 'x', -CANVAS_IMAGE_MAX_OFFSET, CANVAS_IMAGE_MAX_OFFSET),
    y: clamped(change, 'y', -CANVAS_IMAGE_MAX_OFFSET, CANVAS_IMAGE_MAX_OFFSET),
    width: clamped(change, 'width', CANVAS_IMAGE_MIN_SIZE, CANVAS_IMAGE_MAX_SIZE),
    height: clamped(change, 'height', CANVAS_IMAGE_MIN_SIZE, CANVAS_IMAGE_MAX_SIZE),
    ...parseAnchor(change),
    frame: parseFrame(change.frame),
  }
}

export type CanvasImageStart = Required<
  Pick<CanvasImageColumns, 'anchor' | 'anchor_shelf_id' | 'x' | 'y' | 'width'>
>

export function parseCanvasImageDrop(value: unknown): CanvasImageStart {
  const { anchor, anchor_shelf_id = null, x, y, width } = parseCanvasImagePatch(value)
  if (anchor === undefined || x === undefined || y === undefined || width === undefined) {
    throw new Error('Canvas image placement is incomplete.')
  }
  return { anchor, anchor_shelf_id, x, y, width }
}

/** A picture that was dragged beyond a limit stays at that limit. */
export function clampCanvasSize(size: number): number {
  return Math.min(Math.max(size, CANVAS_IMAGE_MIN_SIZE), CANVAS_IMAGE_MAX_SIZE)
}

function clamped(
  change: Readonly<Record<string, unknown>>,
  field: keyof CanvasMeasures,
  lowest: number,
  highest: number,
): number | undefined {
  const value = change[field]
  if (value === undefined) return undefined
  if (typeof value !== 'number' || !Number.isFinite(value)) {
    throw new Error(`Canvas image ${field} must be a finite number.`)
  }
  return Math.min(Math.max(value, lowest), highest)
}

function parseAnchor({ anchor, anchorShelfId }: Readonly<Record<string, unknown>>) {
  if (anchor === undefined) {
    if (anchorShelfId === undefined) return {}
    throw new Error('Canvas image anchor shelf needs an anchor.')
  }
  if (anchor === 'top') return { anchor, anchor_shelf_id: null } as const
  if (anchor !== 'shelf') throw new Error('Canvas image anchor is not supported.')
  const shelfId = anchorShelfId ?? null
  if (shelfId !== null && !(Number.isSafeInteger(shelfId) && Number(shelfId) >= 1)) {
    throw new Error('Canvas image anchor shelf must be a positive id.')
  }
  return { anchor, anchor_shelf_id: shelfId as number | null } as const
}

function parseFrame(frame: unknown): CanvasImageFrame | undefined {
  if (frame === undefined) return undefined
  if (!isCanvasImageFrame(frame)) throw new Error('Canvas image frame is not supported.')
  return frame
}
