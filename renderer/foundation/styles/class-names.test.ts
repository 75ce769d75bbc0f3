import { readdirSync, readFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect, it } from 'vitest'

const renderer = fileURLToPath(new URL('../../', import.meta.url))

it('gives a class to one part of the program only, for all styles that were loaded stay', () => {
  const ownerOf = new Map<string, string>()
  const shared = readdirSync(renderer, { encoding: 'utf8', recursive: true })
    .filter(file => file.endsWith('.css') && !file.startsWith('foundation'))
    .flatMap(file => {
      const owner = dirname(file)
      const css = readFileSync(`${renderer}${file}`, 'utf8')
      return [...css.matchAll(/^ {0,2}\.([\w-]+) \{$/gm)].flatMap(([, name = '']) => {
        const other = ownerOf.get(name) ?? owner
        ownerOf.set(name, other)
        return other === owner ? [] : [`.${name} of ${other} and ${owner}`]
      })
    })
  expect(ownerOf.size).toBeGreaterThan(100)
  expect(shared).toEqual([])
})
