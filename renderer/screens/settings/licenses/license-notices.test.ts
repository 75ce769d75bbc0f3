/*
 * Checks the built licence notices against `package.json` and the font catalogue.
 */
import { readFileSync } from 'node:fs'
import { notices } from 'virtual:license-notices'
import { BUILT_IN_FONTS } from '@pages/foundation/fonts/font-catalog'
import { expect, it } from 'vitest'

it('credits every package that the program depends on, and no build tool', () => {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'))
  // A package counts as credited only if a whole line equals its name and version, so a range such
  // as `^1.2.3` does not match a heading with `1.2.3`.
  const headings = new Set(`${notices.software}\n${notices.dictionaries}`.split('\n'))
  const uncredited = Object.entries(dependencies)
    .filter(([name, version]) => !headings.has(`${name} ${version}`))
    .filter(([name]) => !name.startsWith('@fontsource'))
  // Harper has a notice of its own, so it is the one package expected to be left over.
  expect(uncredited).toEqual([['harper.js', notices.harper.version]])
  const wrong = /^((vitest|typescript|playwright-core) \d|(Source:|Licensed under) undefined)/
  expect([...headings].filter(line => wrong.test(line))).toEqual([])
  expect(notices.fonts).toHaveLength(BUILT_IN_FONTS.length)
})
