import { findForbiddenImports } from './lib/borders.mjs'
import { findImportCircles } from './lib/circles.mjs'
import { readImports } from './lib/imports.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { run } from './lib/run.mjs'
import { say } from './lib/say.mjs'

await ensurePackages()

const checks = {
  types: () => run('npx', ['tsc']),
  'types of what both processes share': () => run('npx', ['tsc', '-p', 'src/shared']),
  lint: () => run('npx', ['biome', 'check', '--error-on-warnings', '.']),
  'files, exports and packages that nobody uses': () => run('npx', ['knip', '--no-progress']),
  borders: () => {
    const imports = readImports()
    const forbidden = [...findForbiddenImports(imports), ...findImportCircles(imports)]
    for (const line of forbidden) console.error(line)
    return forbidden.length === 0 ? 0 : 1
  },
}

for (const [name, check] of Object.entries(checks)) {
  const code = await check()
  if (code !== 0) {
    say(`${name}: not clean`)
    process.exitCode = 1
  }
}
if (!process.exitCode) say('types, lint, unused code and borders are clean')
