import { i18n } from '@pages/foundation/texts/i18n'
import type { SettingsGroup } from '@pages/workspace/settings/settings-groups'
import { foldName } from '@shared/search/fold-name'

const textsIn = (tree: unknown): string[] =>
  typeof tree === 'object' && tree !== null
    ? Object.values(tree).flatMap(textsIn)
    : [String(tree ?? '')]

/** Every text below a key, in the language of the interface. */
const textsUnder = (key: string) => textsIn(i18n.t(key, { returnObjects: true }))

/** The sections that mention every word of the query, in their name or anywhere on their page. */
export function findSettings(groups: readonly SettingsGroup[], query: string) {
  const words = foldName(query).split(' ').filter(Boolean)
  if (words.length === 0) return groups
  const isFound = ({ label, searchKeys }: SettingsGroup['sections'][number]) => {
    const texts = [label, ...searchKeys.flatMap(textsUnder)]
    const everything = foldName(texts.join('\n'))
    return words.every(word => everything.includes(word))
  }
  return groups
    .map(group => ({ ...group, sections: group.sections.filter(isFound) }))
    .filter(({ sections }) => sections.length > 0)
}
