/**
 * Describes what a project's graph shows and how its nodes are pushed about, and splits typed
 * "key:value" text. The default object is the source of the types: `GraphSettings` is read off it,
 * so a setting added there enters both the full preferences and the partial change. Groups and
 * hostilities start as empty lists, which carry a cast because an empty list alone says nothing
 * about its elements.
 */
export type GraphFilters = {
  readonly query: string
  readonly types: readonly string[]
  readonly relationshipTypes: readonly string[]
  readonly tags: readonly string[]
  /** Concept ids as decimal text. */
  readonly concepts: readonly string[]
  readonly showOrphans: boolean
}

export const GRAPH_MATCHER_KEYS = ['type', 'tag', 'name'] as const

export type GraphMatcherKey = (typeof GRAPH_MATCHER_KEYS)[number]

export const DEFAULT_GRAPH_GROUP_FORCES = {
  clusterStrength: 0.78,
  clusterRadius: 150,
  repelStrength: 1.25,
  repelDistance: 260,
  centerBiasX: 0,
  centerBiasY: 0,
}

export type GraphGroupForces = Readonly<typeof DEFAULT_GRAPH_GROUP_FORCES>

export const DEFAULT_GRAPH_GROUP_COLOR = '#8b5cf6'

export type GraphGroup = {
  readonly id: string
  readonly name: string
  readonly color: string
  readonly matcherKey: GraphMatcherKey
  readonly matcherValue: string
  /** The matcher as "key:value"; older groups have only this. */
  readonly query: string
  readonly forces: GraphGroupForces
}

/** Two groups whose centres are pushed apart. */
export type GraphGroupHostility = {
  readonly sourceGroupId: string
  readonly targetGroupId: string
  readonly strength: number
  readonly distance: number
}

const DEFAULT_GRAPH_FILTERS: GraphFilters = {
  query: '',
  types: [],
  relationshipTypes: [],
  tags: [],
  concepts: [],
  showOrphans: true,
}

export const DEFAULT_GRAPH_PREFERENCES = {
  filters: DEFAULT_GRAPH_FILTERS,
  showAllLabels: true,
  showConcepts: true,
  showSegments: false,
  showRelationships: true,
  showArrows: false,
  showImages: false,
  showMentions: true,
  textFadeThreshold: 2,
  nodeSize: 3,
  nodeBorderRadius: 1,
  linkThickness: 0.9,
  animate: true,
  centerForce: 0.72,
  radialForce: 0,
  orphanOrbitEnabled: false,
  orphanOrbitOuterRadius: 0.42,
  orphanOrbitStrength: 1,
  repelForce: 1.5,
  chargeDistance: 1.8,
  linkForce: 1,
  linkDistance: 300,
  groups: [] as readonly GraphGroup[],
  groupHostilities: [] as readonly GraphGroupHostility[],
}

export type GraphSettings = Readonly<typeof DEFAULT_GRAPH_PREFERENCES>
export type GraphPreferences = GraphSettings & { readonly projectId: number }
/**
 * `Partial` reaches the top level only: a change that names `filters` has to bring all six of its
 * fields.
 */
export type GraphPreferencesChange = Partial<GraphSettings> & { readonly projectId: number }

/** Splits "key:value". A colon at the start belongs to the value. */
export function splitGraphQuery(text: string): { key: string | null; value: string } {
  const query = text.trim()
  const colon = query.indexOf(':')
  // `indexOf` gives -1 without a colon and 0 for a leading one, and both leave the key null.
  if (colon < 1) return { key: null, value: query }
  // Only the first colon splits, and only the key is lowered: "Tag: Sea:North" gives "tag" and
  // "Sea:North".
  return { key: query.slice(0, colon).trim().toLowerCase(), value: query.slice(colon + 1).trim() }
}
