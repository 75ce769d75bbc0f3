/*
 * Draws a text label character by character, each in its own small frame inside the frame of the
 * label, first the outlines and then the letters.
 */
import type { MapTextLabel } from '../state/map-state'
import { type Context, enterFrame, isolated } from './canvases'
import { layoutLabel } from './text-layout'

export function drawMapText(context: Context, label: MapTextLabel): void {
  isolated(context, () => {
    // The layout also sets the font that the drawing below relies on, so it has to run inside this
    // `isolated` and before `drawAll`.
    const characters = layoutLabel(context, label)
    const drawAll = (method: 'strokeText' | 'fillText') => {
      for (const { ch, x, y, angle } of characters) {
        isolated(context, () => {
          enterFrame(context, { x, y, rotation: angle })
          context[method](ch, 0, 0)
        })
      }
    }
    context.globalAlpha *= label.opacity
    enterFrame(context, label)
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.lineJoin = 'round'
    context.lineWidth = label.strokeWidth * label.scale
    context.strokeStyle = label.strokeColorHex
    context.fillStyle = label.colorHex
    // All halos first, or each would cover the edge of the letter before it.
    if (label.strokeWidth > 0) drawAll('strokeText')
    drawAll('fillText')
  })
}
