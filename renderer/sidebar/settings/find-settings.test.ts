import { buildSidebarData } from '@pages/foundation/navigation/settings-sections'
import { translate } from '@pages/foundation/texts/translate'
import { expect, it } from 'vitest'
import { findSettings } from './find-settings'

it.each([
  ['', ['studio', 'backups-sync']],
  ['APPEAR', ['studio']],
  ['restore backup', ['backups-sync']],
  ['interface font', ['studio']],
  ['no such thing anywhere', []],
])('finds for %j the sections %j', (query, sections) => {
  const groups = findSettings(buildSidebarData(translate), query)
  expect(groups.flatMap(group => group.sections.map(({ id }) => id))).toEqual(sections)
})
