import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { findProgramFolder } from './program-folder'

let version: string | null = null

export function getAppVersion(): string {
  version ??= String(
    JSON.parse(readFileSync(join(findProgramFolder(), 'package.json'), 'utf8')).version,
  )
  return version
}
