import { translate } from '@pages/foundation/texts/translate'
import { buildSettingsGroups } from '@pages/workspace/settings/settings-groups'
import { expect, it } from 'vitest'
import { findSettings } from './find-settings'

it.each([
  ['', ['profile', 'studio', 'editor-appearance', 'backups-sync']],
  ['author', ['profile']],
  ['APPEAR', ['studio', 'editor-appearance']],
  ['restore backup', ['backups-sync']],
  ['interface font', ['studio']],
  ['line height', ['editor-appearance']],
  ['hyphenation', ['editor-appearance']],
  ['no such thing anywhere', []],
])('finds for %j the sections %j', (query, sections) => {
  const groups = findSettings(buildSettingsGroups(translate), query)
  const found = groups.flatMap(group => group.sections.map(({ id }) => id))
  const looked: readonly string[] = ['profile', 'studio', 'editor-appearance', 'backups-sync']
  expect(found.filter(id => looked.includes(id))).toEqual(sections)
})
