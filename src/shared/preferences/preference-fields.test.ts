import { getTableColumns } from 'drizzle-orm'
import { expect, test } from 'vitest'
import {
  editorAppearancePreferencesTable,
  editorViewPreferencesTable,
  sidebarSegmentTagDisplayPreferencesTable,
} from '../db/schemas/editor-preferences'
import { appearancePreferenceFields } from './editor-appearance-fields'
import { editorViewFields } from './editor-view-fields'
import { columnOf, defaultsOf, type Fields, fromColumns } from './preference-fields'
import { sidebarDisplayFields } from './sidebar-tag-display-preferences'

test.each([
  ['view', editorViewFields, editorViewPreferencesTable],
  ['appearance', appearancePreferenceFields, editorAppearancePreferencesTable],
  ['sidebar', sidebarDisplayFields, sidebarSegmentTagDisplayPreferencesTable],
] as const)('each %s preference has a column with the same default', (_, fields: Fields, table) => {
  const newRow = Object.fromEntries(
    Object.entries(getTableColumns(table)).map(([name, column]) => [name, column.default ?? null]),
  )
  const withoutColumn = Object.entries(fields).filter(
    ([name, field]) => !(columnOf(name, field) in newRow),
  )
  expect(withoutColumn).toEqual([])
  expect(fromColumns(fields, newRow)).toEqual(defaultsOf(fields))
})
