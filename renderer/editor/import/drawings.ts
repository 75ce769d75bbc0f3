import { DIVIDER_PICTURE_NAME, ORNAMENT_PICTURE_NAME } from '@shared/content/divider'
import { escapeHtml } from '@shared/utils/escape-html'

export const RULE = '<hr>'

/** The scene break or ornament that a picture of our own Word files stands for, by its name. */
export function readDrawing(name: string): string | undefined {
  if (name.startsWith(DIVIDER_PICTURE_NAME)) return RULE
  if (!name.startsWith(ORNAMENT_PICTURE_NAME)) return undefined
  const [id = ''] = name.slice(ORNAMENT_PICTURE_NAME.length).trim().split(' ')
  return `<div data-decoration-id="${escapeHtml(id)}"></div>`
}
