import { randomUUID } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Keeps what a migration is about to take out of the database in a file beside it. Nothing deletes these files. */
export function writeMigrationManifest(
  projectDir: string,
  migration: string,
  details: object,
): void {
  const folder = join(projectDir, 'migration-backups')
  mkdirSync(folder, { recursive: true })
  const text = JSON.stringify({ migration, ...details }, null, 2)
  writeFileSync(join(folder, `${migration}-${randomUUID()}.json`), text, {
    flag: 'wx',
    mode: 0o600,
    flush: true,
  })
}
