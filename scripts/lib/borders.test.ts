/*
 * Checks the import rules and the search for circles on imports written as short lines of text. No
 * files of those names are needed, since both functions look at paths alone.
 */
import { describe, expect, it } from 'vitest'
import { findForbiddenImports } from './borders.mjs'
import { findImportCircles } from './circles.mjs'

/** "a > b" is an import of b by a; "a ~ b" one of types only. */
const importsOf = (...lines: string[]) =>
  lines.map(line => {
    const [file = '', arrow, target = ''] = line.split(' ')
    return { file, target, isTypeOnly: arrow === '~' }
  })

describe('borders', () => {
  it.each([
    ['renderer/screens/segment/a.ts > renderer/screens/folder/b.ts', 1],
    ['renderer/screens/segment/a.ts > renderer/features/documents/b.ts', 0],
    ['renderer/foundation/a.ts ~ src/main/routes/b.ts', 0],
    ['renderer/foundation/a.ts > src/main/routes/b.ts', 1],
    ['src/main/api/folder/a.ts > src/main/routes/b.ts', 1],
    ['src/main/backup/a.ts > src/main/ipc/b.ts', 1],
    ['src/main/db/a.ts > src/main/api/folder/b.ts', 1],
    ['src/main/routes/a.ts > src/main/api/folder/b.ts', 0],
  ])('%s: %i complaints', (line, count) => {
    // Each case is a single import, so the count is 1 when it is forbidden and 0 when it is
    // allowed.
    expect(findForbiddenImports(importsOf(line))).toHaveLength(count)
  })
})

describe('circles', () => {
  // Type-only imports close circles too. The fourth case has no circle among files, only between
  // the areas x and y; the same shape under renderer counts 0.
  it.each([
    [['a > b', 'b > c', 'c > a'], 1],
    [['a > b', 'a > c', 'b > c'], 0],
    [['a > b', 'b ~ a'], 1],
    [['src/main/api/x/a > src/main/api/y/b', 'src/main/api/y/c ~ src/main/api/x/d'], 1],
    [['renderer/x/a > renderer/y/b', 'renderer/y/c > renderer/x/d'], 0],
  ])('%j: %i', (lines, count) => {
    expect(findImportCircles(importsOf(...lines))).toHaveLength(count)
  })
})
