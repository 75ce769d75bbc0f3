import { type GraphGroup, splitGraphQuery } from '@shared/planning/graph-preferences'
import { isTypedIn } from '@shared/search/find-names'
import { foldName } from '@shared/search/fold-name'
import type { StoryGraphNode } from './story-graph-model'

/** The texts of the field named by `key`; any other key names all three fields. */
function textsOf({ name, typeName = '', tags }: StoryGraphNode, key: string | null) {
  if (key === 'type') return [typeName]
  if (key === 'tag') return tags
  if (key === 'name' || key === 'id' || key === 'concept') return [name]
  return [name, typeName, ...tags]
}

function contains(node: StoryGraphNode, key: string | null, value: string): boolean {
  const isId = (key === 'id' || key === 'concept') && String(node.id) === value
  return isId || isTypedIn(textsOf(node, key), value)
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

/**
 * The first group that a concept matches. A type, tag or name with a group of its own is in no other: Dark Elves aren't
 * among the Elves then. A group without a value has no members.
 */
export function primaryGroupOf(node: StoryGraphNode, groups: readonly GraphGroup[]) {
  if (node.entityType !== 'concept') return undefined
  return groups.find(group => {
    const { matcherKey: key, matcherValue: value } = group
    const ownGroupOf = (text: string) =>
      groups.find(each => each.matcherKey === key && foldName(each.matcherValue) === foldName(text))
    const texts = textsOf(node, key).filter(text => (ownGroupOf(text) ?? group) === group)
    return value.trim() && isTypedIn(texts, value)
  })
}
