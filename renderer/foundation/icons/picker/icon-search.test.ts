/*
 * Checks the search against the real list of pickable icons rather than a made-up one, so the
 * expected names depend on the installed icon packages. One search function is shared by the
 * tests, so its index is built once.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { storedIconName } from '../icon-names'
import { createIconSearch } from './icon-search'
import { withSynonyms } from './writing-terms'

describe('searching icons', () => {
  let searchIcons: ReturnType<typeof createIconSearch>
  let all: readonly string[]
  beforeAll(async () => {
    all = (await import('virtual:icons/pickable')).names.map(storedIconName)
    searchIcons = createIconSearch(all)
  })

  it('offers every icon before anything is typed', () => {
    // toBe asks for the very same array: a blank query returns the given list without copying it.
    expect(searchIcons('  ')).toBe(all)
    expect(all.length).toBeGreaterThan(8000)
  })

  it('also looks for what writing terms stand for', () => {
    expect(withSynonyms(' Old Villain ')).toEqual([
      'old villain',
      'skull',
      'mask',
      'flame',
      'swords',
      'alert-triangle',
    ])
    // Sorted, because the order among the three best is not part of what is promised.
    expect(searchIcons('VILLAIN').slice(0, 3).sort()).toEqual(['Flame', 'Skull', 'Swords'])
  })

  // The misspelt “castel” shows that near matches count.
  it.each([
    ['book open', 'BookOpen'],
    ['castle', 'GameIcon:collection/castle'],
    ['castel', 'Castle'],
  ])('finds %s', (query, name) => expect(searchIcons(query).slice(0, 5)).toContain(name))

  it('finds the icons of a kind before those whose names only look like it', () => {
    // “Feather” differs from “weather” by one letter, yet the icons tagged with the kind must come
    // first.
    const first = searchIcons('weather').slice(0, 32)
    expect(first).toEqual(expect.arrayContaining(['Umbrella', 'CloudRain']))
    expect(first).not.toContain('Feather')
  })

  it('finds nothing for nonsense', () => expect(searchIcons('qqzzxxj')).toEqual([]))
})
