import { z } from 'zod'
import { type TypeLink, typeChain } from './type-tree'

/** The sections of a concept's side panel, in their default order. */
export const CONCEPT_SIDEBAR_SECTIONS = [
  'image',
  'names',
  'type',
  'attributes',
  'connections',
] as const

export type ConceptSidebarSection = (typeof CONCEPT_SIDEBAR_SECTIONS)[number]

const id = z.int().positive()

export const sidebarVisibilityScopeSchema = z.discriminatedUnion('kind', [
  z.strictObject({ kind: z.literal('project') }),
  z.strictObject({ kind: z.literal('type'), id }),
  z.strictObject({ kind: z.literal('concept'), id }),
])

/** `visible: null` removes the preference; without a section it removes all of the scope's. */
export const sidebarVisibilityWriteSchema = z
  .strictObject({
    projectId: id,
    scope: sidebarVisibilityScopeSchema,
    section: z.enum(CONCEPT_SIDEBAR_SECTIONS).optional(),
    visible: z.boolean().nullable(),
  })
  .refine(({ section, visible }) => section || visible === null, 'A section is required')

export type SidebarVisibilityScope = z.output<typeof sidebarVisibilityScopeSchema>
export type SidebarVisibilityWrite = z.output<typeof sidebarVisibilityWriteSchema>

export type SectionVisibility = {
  readonly visible: boolean
  /** The scope whose preference decided. */
  readonly source: SidebarVisibilityScope
  /** Whether that is the scope that was asked about. */
  readonly customised: boolean
}

type Preference = {
  readonly type_id: number | null
  readonly concept_id: number | null
  readonly section: ConceptSidebarSection
  readonly visible: boolean
}

/**
 * The nearest preference for each section: the concept's, its type's, the types' above that, the
 * project's. Sections that nobody set are absent, and shown.
 */
export function resolveSidebarVisibility(
  scope: SidebarVisibilityScope,
  liveTypes: readonly TypeLink[],
  preferences: readonly Preference[],
  conceptTypeId: number | null = null,
): ReadonlyMap<ConceptSidebarSection, SectionVisibility> {
  const typeId = scope.kind === 'type' ? scope.id : scope.kind === 'concept' ? conceptTypeId : null
  const nearestFirst: SidebarVisibilityScope[] = [
    ...(scope.kind === 'concept' ? [scope] : []),
    ...typeChain(liveTypes, typeId).map(({ id }) => ({ kind: 'type', id }) as const),
    { kind: 'project' },
  ]
  const resolved = new Map<ConceptSidebarSection, SectionVisibility>()
  for (const source of nearestFirst) {
    for (const preference of preferences) {
      const { section, visible } = preference
      if (resolved.has(section) || !isSameScope(ownerOf(preference), source)) continue
      resolved.set(section, { visible, source, customised: isSameScope(source, scope) })
    }
  }
  return resolved
}

function ownerOf({ concept_id, type_id }: Preference): SidebarVisibilityScope {
  if (concept_id !== null) return { kind: 'concept', id: concept_id }
  return type_id === null ? { kind: 'project' } : { kind: 'type', id: type_id }
}

function isSameScope(a: SidebarVisibilityScope, b: SidebarVisibilityScope): boolean {
  if (a.kind === 'project' || b.kind === 'project') return a.kind === b.kind
  return a.kind === b.kind && a.id === b.id
}
