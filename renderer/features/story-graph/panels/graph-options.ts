import type { HintOf } from '@pages/foundation/data/mentions/namesakes'
import { compareNames } from '@shared/utils/by-name'
import type { Story } from '../model/story-graph-model'

export type GraphOption = {
  readonly value: string
  readonly label: string
  readonly hint?: string
}

export type GraphGroupOptions = ReturnType<typeof graphOptionsOf>

const byLabel = (a: GraphOption, b: GraphOption) => compareNames(a.label, b.label)

const named = (names: readonly (string | undefined)[]): GraphOption[] =>
  [...new Set(names)].flatMap(name => (name ? { value: name, label: name } : [])).sort(byLabel)

/** What the groups and the filters can choose from. */
export function graphOptionsOf({ nodes, links }: Story, hintOf: HintOf) {
  const concepts = nodes.filter(({ entityType }) => entityType === 'concept')
  return {
    type: named(concepts.map(({ typeName }) => typeName)),
    tag: named(nodes.flatMap(({ tags }) => tags)),
    name: named(concepts.map(({ name }) => name)),
    relationshipType: named(links.map(({ typeName }) => typeName)),
    concept: concepts
      .map(({ id, name }) => ({ value: String(id), label: name, hint: hintOf('concept', id) }))
      .sort(byLabel),
  }
}

/** A chosen value stays on offer after its type or tag is renamed, so that it can be taken off. */
export const withChosen = (options: readonly GraphOption[], chosen: readonly string[]) => [
  ...options,
  ...named(chosen.filter(value => !options.some(option => option.value === value))),
]
