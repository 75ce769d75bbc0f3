import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { projectFolder } from './run.mjs'

/** Writers wait for these scripts at each start, so they may not grow unnoticed. */
export const FIRST_PAGE_LIMIT_KB = 300

/** How many kilobytes of compressed script the built main page names, to be loaded before it shows anything. */
export function firstPageKilobytes(pages = join(projectFolder, 'dist', 'pages')) {
  const document = readFileSync(join(pages, 'index.html'), 'utf8')
  const scripts = [...document.matchAll(/ (?:src|href)="([^"]+\.js)"/g)].map(([, path]) => path)
  if (scripts.length === 0) throw new Error('the built main page names no scripts')
  const sizes = scripts.map(path => gzipSync(readFileSync(join(pages, path))).length)
  return Math.ceil(sizes.reduce((sum, size) => sum + size) / 1000)
}
