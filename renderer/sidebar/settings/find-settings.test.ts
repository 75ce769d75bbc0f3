import { translate } from '@pages/foundation/texts/translate'
import { buildSettingsGroups } from '@pages/workspace/pages/settings-groups'
import { expect, it } from 'vitest'
import { findSettings } from './find-settings'

it.each([
  ['', ['studio', 'backups-sync']],
  ['APPEAR', ['studio']],
  ['restore backup', ['backups-sync']],
  ['interface font', ['studio']],
  ['no such thing anywhere', []],
])('finds for %j the sections %j', (query, sections) => {
  const groups = findSettings(buildSettingsGroups(translate), query)
  const found = groups.flatMap(group => group.sections.map(({ id }) => id))
  expect(found.filter(id => id === 'studio' || id === 'backups-sync')).toEqual(sections)
})
