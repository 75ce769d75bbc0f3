/**
 * Names the sharing switches once as a runtime list and derives the types from it, so a key added
 * here becomes a required boolean in `PresenceSharing` and, through it, in `PresenceSettings`.
 */
export const PRESENCE_SETTING_KEYS = [
  'shareProjectName',
  'sharePageName',
  'shareWordCount',
  'shareProjectWordCount',
] as const

export type PresenceSharing = Readonly<Record<(typeof PRESENCE_SETTING_KEYS)[number], boolean>>
export type PresenceSettings = PresenceSharing & { readonly enabled: boolean }

/** What the page on view reports. `contextId` identifies one page view. */
export type PresenceContext = {
  readonly contextId: string
  readonly projectId: number
  readonly projectName: string
  readonly pageName: string
  readonly wordCount?: number
  readonly entity?: { readonly entityType: 'segment' | 'concept'; readonly entityId: number }
}
