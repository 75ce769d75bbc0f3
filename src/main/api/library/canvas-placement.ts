import {
  CANVAS_IMAGE_FRAMES,
  CANVAS_IMAGE_MAX_OFFSET,
  CANVAS_IMAGE_MAX_SIZE,
  CANVAS_IMAGE_MIN_SIZE,
} from '@shared/library/library-rules'
import { clamp } from '@shared/utils/clamp'
import { z } from 'zod'

/** A picture that was dragged beyond a limit stays at that limit. */
export const clampCanvasSize = (size: number) =>
  clamp(size, CANVAS_IMAGE_MIN_SIZE, CANVAS_IMAGE_MAX_SIZE)

const clampOffset = (offset: number) =>
  clamp(offset, -CANVAS_IMAGE_MAX_OFFSET, CANVAS_IMAGE_MAX_OFFSET)

const measure = (field: string, limit: (value: number) => number) =>
  z.number(`Canvas image ${field} must be a finite number.`).transform(limit).optional()

const shelfMessage = 'Canvas image anchor shelf must be a positive id.'

/** What a page sends when the writer has moved, sized or framed a picture; parses to columns. */
export const canvasImageChangeSchema = z
  .object(
    {
      x: measure('x', clampOffset),
      y: measure('y', clampOffset),
      width: measure('width', clampCanvasSize),
      height: measure('height', clampCanvasSize),
      anchor: z.enum(['top', 'shelf'], 'Canvas image anchor is not supported.').optional(),
      /** With the anchor "shelf": null is the default shelf. */
      anchorShelfId: z.int(shelfMessage).positive(shelfMessage).nullish(),
      frame: z.enum(CANVAS_IMAGE_FRAMES, 'Canvas image frame is not supported.').optional(),
    },
    'Canvas image change must be an object.',
  )
  .refine(
    ({ anchor, anchorShelfId }) => anchor !== undefined || anchorShelfId === undefined,
    'Canvas image anchor shelf needs an anchor.',
  )
  .transform(({ anchorShelfId = null, ...change }) => ({
    ...change,
    anchor_shelf_id: change.anchor && (change.anchor === 'shelf' ? anchorShelfId : null),
  }))

/** Where a new picture starts. */
export const canvasImageDropSchema = canvasImageChangeSchema.transform((change, context) => {
  const { anchor, anchor_shelf_id = null, x, y, width } = change
  if (anchor && x !== undefined && y !== undefined && width !== undefined) {
    return { anchor, anchor_shelf_id, x, y, width }
  }
  context.addIssue('Canvas image placement is incomplete.')
  return z.NEVER
})

export type CanvasImageColumns = z.output<typeof canvasImageChangeSchema>

export type CanvasImageStart = z.output<typeof canvasImageDropSchema>
