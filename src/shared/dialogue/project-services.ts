/** The analyses that a writer can switch off for a project. All are on by default. */
export const PROJECT_SERVICE_IDS = ['segment-overlap', 'dialogue-intelligence'] as const

export type ProjectServiceId = (typeof PROJECT_SERVICE_IDS)[number]

export type ProjectService = { readonly id: ProjectServiceId; readonly enabled: boolean }
