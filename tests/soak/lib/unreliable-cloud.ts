import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, relative, sep } from 'node:path'
import type { Random } from './soak'

/** A computer's own copy of the shared folder. */
export type CloudCopy = { readonly device: string; readonly syncFolder: string }

function filesOf(root: string, device: string): string[] {
  return readdirSync(root, { recursive: true, withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry => relative(root, join(entry.parentPath, entry.name)))
    .filter(path => path.split(sep).includes(device))
}

/**
 * Carries one computer's files to another's copy. With `random`, each change may be late, which also
 * reorders them, or cut short, or come a second time under a conflict name.
 */
export function deliver(from: CloudCopy, to: CloudCopy, random?: Random): void {
  const originals = filesOf(from.syncFolder, from.device)
  const happens = (chance: number) => random !== undefined && random.next() < chance
  for (const path of originals) {
    const bytes = readFileSync(join(from.syncFolder, path))
    const target = join(to.syncFolder, path)
    if ((existsSync(target) && bytes.equals(readFileSync(target))) || happens(0.15)) continue
    mkdirSync(dirname(target), { recursive: true })
    writeFileSync(target, happens(0.1) ? bytes.subarray(0, bytes.length / 2) : bytes)
    if (happens(0.05)) writeFileSync(target.replace(/(\.\w+)?$/, '.sync-conflict-1$1'), bytes)
  }
  for (const path of filesOf(to.syncFolder, from.device)) {
    if (!originals.includes(path) && !happens(0.5)) rmSync(join(to.syncFolder, path))
  }
}
