/*
 * Wraps the canvas calls that the drawing code shares. Nothing here keeps state between calls, but
 * `enterFrame` leaves its transform on the caller's context, so a call to it belongs inside
 * `isolated`, or successive frames would add up.
 */
import type { Frame, Point, Size } from '../geometry/points'

export type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

/** `isRead` keeps the pixels in main memory, for `getImageData` and encoding. */
export function createContext({ width, height }: Size, isRead = false) {
  const context = new OffscreenCanvas(width, height).getContext('2d', {
    willReadFrequently: isRead,
  })
  if (!context) throw new Error('Could not create export canvas')
  return context
}

export function loadImage(url: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('The image could not be read'))
    image.src = url
  })
}

export function pathThrough(points: readonly Point[], isClosed = false): Path2D {
  const path = new Path2D()
  // An empty path takes its first `lineTo` as a `moveTo`, so the first point needs no special
  // case.
  for (const { x, y } of points) path.lineTo(x, y)
  if (isClosed) path.closePath()
  return path
}

export function enterFrame(context: Context, { x, y, rotation, flipX, flipY }: Frame): void {
  // Points are flipped first, then turned, then moved, so a flip follows the frame's own axes.
  context.translate(x, y)
  context.rotate(rotation)
  context.scale(flipX ? -1 : 1, flipY ? -1 : 1)
}

/** Runs `draw` between `save` and `restore`. */
export function isolated(context: Context, draw: () => void): void {
  context.save()
  draw()
  context.restore()
}
