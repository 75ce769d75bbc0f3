import { type GraphGroup, splitGraphQuery } from '@shared/planning/graph-preferences'
import { isTypedIn } from '@shared/search/find-names'
import type { StoryGraphNode } from './story-graph-model'

/** Whether the field named by `key` contains the value; any other key looks at all three fields. */
function contains(node: StoryGraphNode, key: string | null, value: string): boolean {
  const { name, typeName = '', tags } = node
  const has = (text: string) => isTypedIn([text], value)
  if (key === 'type') return has(typeName)
  if (key === 'tag') return tags.some(has)
  if (key === 'name') return has(name)
  if (key === 'id' || key === 'concept') return String(node.id) === value || has(name)
  return [name, typeName, ...tags].some(has)
}

/**
 * Every term must match: `word`, `key:value` or `key:"two words"`. A leading "-" turns a term around.
 * A term without a value is still being typed, and matches everything.
 */
export function matchesGraphSearch(node: StoryGraphNode, query: string): boolean {
  const terms = query.match(/(?:[^\s"]+|"[^"]*"?)+/g) ?? []
  return terms.every(term => {
    const isNegated = term.startsWith('-')
    const { key, value } = splitGraphQuery(term.slice(Number(isNegated)).replaceAll('"', ''))
    return value === '' || contains(node, key, value) !== isNegated
  })
}

/** The first group that a concept matches. A group without a value has no members. */
export function primaryGroupOf(node: StoryGraphNode, groups: readonly GraphGroup[]) {
  if (node.entityType !== 'concept') return undefined
  return groups.find(
    ({ matcherKey, matcherValue }) =>
      matcherValue.trim() && contains(node, matcherKey, matcherValue),
  )
}
