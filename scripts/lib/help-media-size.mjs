/*
 * Adds up the sizes of the pictures and films below the help folder.
 */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { projectFolder } from './run.mjs'

/** Every writer downloads them with every version. */
export const HELP_MEDIA_LIMIT_MB = 15

export function helpMediaMegabytes(folder = join(projectFolder, 'packages/content/help')) {
  const media = readdirSync(folder, { recursive: true }).filter(path =>
    /\.(mp4|webm|webp|png|jpg|svg)$/.test(path),
  )
  const bytes = media.reduce((sum, path) => sum + statSync(join(folder, path)).size, 0)
  // Rounds up to a tenth of a megabyte: 12,340,000 bytes give 12.4.
  return Math.ceil(bytes / 1e5) / 10
}
