/*
 * Checks the custom theme functions against a workspace database that `workspacePerTest` provides,
 * so an empty list at the start of a case can be relied on. Themes go in through
 * `createCustomTheme` and are read back with `listCustomThemes`. One row is damaged by raw SQL,
 * since normalised input would not let such a value in.
 */
import { getSqliteConnection } from '@main/db/database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { expect, it } from 'vitest'
import {
  createCustomTheme,
  deleteCustomTheme,
  listCustomThemes,
  updateCustomTheme,
} from './custom-themes'

workspacePerTest()

it('stores a completed theme, and keeps its slug through a rename', () => {
  const theme = createCustomTheme({ name: '  My Theme!! ', tokens: { background: 'white' } })
  expect(theme).toMatchObject({ name: 'My Theme!!', slug: 'my-theme', options: { grainy: true } })
  expect(theme.tokens).toMatchObject({ background: 'oklch(1 0 0)', radius: '0.6rem' })
  // The update brings a slug of its own, 'fog', yet the list still shows 'my-theme': the stored
  // slug wins over the input.
  updateCustomTheme(theme.id, { name: 'Fog', slug: 'fog', tokens: { radius: '2px' } })
  expect(listCustomThemes()).toMatchObject([
    { name: 'Fog', slug: 'my-theme', tokens: { radius: '2px' } },
  ])
  deleteCustomTheme(theme.id)
  // A second delete matches no row and must not throw, whereas an update of the missing row does.
  deleteCustomTheme(theme.id)
  expect(() => updateCustomTheme(theme.id, theme)).toThrow('Custom theme not found.')
})

it.each([
  [{ name: ' ' }, 'Theme name is required.'],
  [{ name: '!!!' }, 'Theme names may only use'],
  [{ slug: '' }, 'Theme names may only use'],
  [{ name: 'Beta Dark' }, 'conflicts with a bundled theme'],
  [{ tokens: { primary: 'red; } body { display: none' } }, '"primary" must be an OKLCH color'],
  [{ options: { grainy: false } }, 'must include boolean grainy and rounded'],
])('refuses %j and stores nothing', (fields, message) => {
  // `fields` is spread last, so each case spoils one part of an otherwise acceptable input.
  expect(() => createCustomTheme({ name: 'Fog', tokens: {}, ...fields })).toThrow(message)
  expect(listCustomThemes()).toEqual([])
})

it('lists the other themes, by name, when one row is unreadable', () => {
  for (const name of ['Moss', 'Broken', 'Ash']) createCustomTheme({ name, tokens: {} })
  getSqliteConnection().exec("UPDATE custom_themes SET tokens = '[' WHERE slug = 'broken'")
  expect(listCustomThemes().map(({ name }) => name)).toEqual(['Ash', 'Moss'])
})
