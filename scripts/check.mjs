/*
 * Runs the checks one after another and sets exit code 1 if one finds something. Each entry of
 * checks gives an exit code, either from a command started with run or from report, which prints
 * the lines it gets. A nonzero code does not stop the loop, so one run can show the complaints of
 * several checks.
 */
import { findForbiddenImports } from './lib/borders.mjs'
import { findImportCircles } from './lib/circles.mjs'
import { readImports } from './lib/imports.mjs'
import { checkSearches } from './lib/own-searches.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { run } from './lib/run.mjs'
import { say } from './lib/say.mjs'
import { checkWorkarounds } from './lib/workarounds.mjs'

await ensurePackages()

/** Prints what is wrong. Returns an exit code. */
const report = lines => {
  for (const line of lines) console.error(line)
  return lines.length === 0 ? 0 : 1
}

const checks = {
  types: () => run('npx', ['tsc']),
  'types of what both processes share': () => run('npx', ['tsc', '-p', 'src/shared']),
  lint: () => run('npx', ['biome', 'check', '--error-on-warnings', '.']),
  'files, exports and packages that nobody uses': () => run('npx', ['knip', '--no-progress']),
  'files, exports and packages that only tests and the showcase use': () =>
    run('npx', ['knip', '--no-progress', '--production']),
  borders: () => {
    // The imports are read once and serve both searches.
    const imports = readImports()
    return report([...findForbiddenImports(imports), ...findImportCircles(imports)])
  },
  'lists that search in a way of their own': () => report(checkSearches()),
  'workarounds for faults of packages': () => report(checkWorkarounds()),
  'texts in markup': async () => {
    // It needs packages, which are not there before the first check.
    const { findUntranslatedTexts } = await import('./lib/untranslated.mjs')
    return report(findUntranslatedTexts())
  },
}

for (const [name, check] of Object.entries(checks)) {
  // The await suits both kinds of check: borders returns a plain number, the check of texts a
  // promise.
  const code = await check()
  if (code !== 0) {
    say(`${name}: not clean`)
    process.exitCode = 1
  }
}
// The exit code is still undefined here when no check has set it.
if (!process.exitCode) say('types, lint, unused code, borders, workarounds and texts are clean')
