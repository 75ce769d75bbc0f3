import { isRecord } from '../utils/is-record'
import { parseJson } from '../utils/parse-json'

/** The optional modules of a project. Switching one off hides its screens and deletes nothing. */
export const FEATURE_MODULES = [
  {
    id: 'harper',
    label: 'Harper',
    description: 'Local English grammar and punctuation checking in your editors.',
    disabledDescription: 'Turning this off stops grammar checking and removes its underlines.',
    defaultEnabled: false,
    routePrefixes: [],
  },
  {
    id: 'timeline',
    label: 'Timeline & Chronology',
    description: 'Chronology view, calendar tools, and concept dates.',
    disabledDescription:
      'Turning this off hides Chronology and calendar-related controls. Timeline settings and dates are not deleted and will reappear when enabled.',
    defaultEnabled: true,
    routePrefixes: ['/chronology'],
  },
  {
    id: 'manuscript',
    label: 'Manuscript',
    description: 'Manuscript composition and paginated preview.',
    disabledDescription:
      'Turning this off hides manuscript composition and preview controls. Existing manuscripts will not be deleted and will reappear if you turn the module back on.',
    defaultEnabled: true,
    routePrefixes: [],
  },
  {
    id: 'storygraph',
    label: 'Story Graph',
    description: 'Relationship graph on Dashboard.',
    disabledDescription:
      'Turning this off hides Story Graph on Dashboard. Existing concepts and relationships are not deleted and will reappear if you turn the module back on.',
    defaultEnabled: true,
    routePrefixes: [],
  },
  {
    id: 'kanban',
    label: 'Kanban',
    description: 'Task board powered by Kanban-scoped tags and notes.',
    disabledDescription:
      'Turning this off hides the Kanban board. Existing Kanban tags and note assignments are not deleted and will reappear if you turn the module back on.',
    defaultEnabled: false,
    routePrefixes: ['/kanban'],
  },
  {
    id: 'map',
    label: 'Cartography',
    description: 'Map editor, pins, regions, and cartography tools.',
    disabledDescription:
      'Turning this off hides the Cartography workspace. Existing maps, pins, regions, and artwork are not deleted and will reappear if you turn the module back on.',
    defaultEnabled: true,
    routePrefixes: ['/map'],
  },
  {
    id: 'music',
    label: 'Music',
    description: 'Listen to local audio while writing.',
    disabledDescription:
      'Turning this off stops playback and hides the player. Imported tracks remain available when you turn it back on.',
    defaultEnabled: false,
    routePrefixes: ['/music'],
  },
] as const satisfies readonly FeatureModule[]

type FeatureModule = {
  readonly id: string
  readonly label: string
  readonly description: string
  readonly disabledDescription: string
  readonly defaultEnabled: boolean
  readonly routePrefixes: readonly string[]
}

export type FeatureModuleId = (typeof FEATURE_MODULES)[number]['id']
export type FeatureFlags = Readonly<Record<FeatureModuleId, boolean>>

export const FEATURE_MODULE_IDS: readonly FeatureModuleId[] = FEATURE_MODULES.map(({ id }) => id)

const mapFlags = (flagOf: (module: (typeof FEATURE_MODULES)[number]) => boolean) =>
  Object.fromEntries(FEATURE_MODULES.map(module => [module.id, flagOf(module)])) as FeatureFlags

export const DEFAULT_FEATURE_FLAGS = mapFlags(module => module.defaultEnabled)

/** All seven switches of a project, from its `feature_flags` as a map or as stored text. */
export function resolveProjectFeatureFlags(stored: unknown): FeatureFlags {
  const flags = typeof stored === 'string' ? parseJson(stored) : stored
  if (!isRecord(flags)) return { ...DEFAULT_FEATURE_FLAGS }
  return mapFlags(({ id, defaultEnabled }) => {
    const flag = flags[id]
    return typeof flag === 'boolean' ? flag : defaultEnabled
  })
}

export function serializeProjectFeatureFlags(flags?: unknown): string {
  return JSON.stringify(resolveProjectFeatureFlags(flags))
}

export function isFeatureEnabled(flags: unknown, moduleId: FeatureModuleId): boolean {
  return resolveProjectFeatureFlags(flags)[moduleId]
}

export function filterByEnabledModules<Item extends { readonly moduleId?: FeatureModuleId | null }>(
  items: readonly Item[],
  flags: unknown,
): Item[] {
  const enabled = resolveProjectFeatureFlags(flags)
  return items.filter(({ moduleId }) => !moduleId || enabled[moduleId])
}

export function isModuleRoute(moduleId: FeatureModuleId, path: string): boolean {
  const module = FEATURE_MODULES.find(({ id }) => id === moduleId)
  return (module?.routePrefixes ?? []).some(
    prefix => path === prefix || path.startsWith(`${prefix}/`),
  )
}
