import { drawGraphCanvas, type Frame } from './draw-graph'

const MAX_SCALE = 3
const MAX_SIDE = 4096

/** Saves what the graph shows, drawn anew at a higher resolution. Returns the path, or `null` on cancel. */
export async function exportStoryGraphPng(frame: Frame, defaultFileName: string) {
  const { width, height } = frame.view
  const scale = Math.min(MAX_SCALE, MAX_SIDE / Math.max(width, height, 1))
  const element = document.createElement('canvas')
  element.width = Math.max(1, Math.round(width * scale))
  element.height = Math.max(1, Math.round(height * scale))
  const canvas = element.getContext('2d')
  if (!canvas) throw new Error('Could not prepare graph export canvas')
  canvas.fillStyle = frame.scene.colors.background
  canvas.fillRect(0, 0, element.width, element.height)
  drawGraphCanvas(canvas, frame, scale)
  return window.api.saveGraphPng({ dataUrl: element.toDataURL('image/png'), defaultFileName })
}
