/*
 * Finds which sources import which others by matching the text of the files that git lists. Each
 * name found is resolved to a path relative to the project folder, then completed with its
 * extension. Names that are neither relative nor aliased, such as packages, are dropped.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { aliases } from './aliases.mjs'
import { projectFolder } from './run.mjs'

/**
 * Group 1 is set only by a leading `import type` or `export type`; `import { type A }` leaves it
 * empty. Group 2 holds a static name, group 3 a dynamic one.
 */
const importPattern =
  /^\s*(?:import|export)\s+(type\s+)?(?:[^'"]*?\sfrom\s+)?['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)/gm

/** The program's sources; tests and their fixtures are left out. */
export const listSources = () =>
  execFileSync('git', ['ls-files', '--cached', '--others', '--exclude-standard', '*.ts', '*.tsx'], {
    cwd: projectFolder,
    encoding: 'utf8',
  })
    .split('\n')
    .filter(file => file && !/\.test\.tsx?$|\/testing\//.test(file))
    .filter(file => existsSync(join(projectFolder, file)))

/** Every import of one of our files by the program's sources. */
export function readImports() {
  const files = listSources()
  const known = new Set(files)
  // For `lib/a` this tries `lib/a.ts`, then `lib/a.tsx`; a path matching neither stays unchanged.
  const withExtension = path => [`${path}.ts`, `${path}.tsx`].find(each => known.has(each)) ?? path
  return files.flatMap(file => {
    const source = readFileSync(join(projectFolder, file), 'utf8')
    return [...source.matchAll(importPattern)].flatMap(([, typeOnly, from, dynamic]) => {
      const path = resolveImport(file, from ?? dynamic)
      if (path === null) return []
      return [{ file, target: withExtension(path), isTypeOnly: Boolean(typeOnly) }]
    })
  })
}

function resolveImport(file, name) {
  if (name.startsWith('.')) return relative(projectFolder, join(projectFolder, dirname(file), name))
  // The first matching alias wins, and a string has to equal the whole name.
  for (const { find, replacement } of aliases) {
    const isMatch = typeof find === 'string' ? name === find : find.test(name)
    if (isMatch) return relative(projectFolder, name.replace(find, replacement))
  }
  return null
}
