/*
 * Keeps the presence switch and the sharing choices in a settings store that must be opened once
 * before anything is written. Reads work earlier than that and give the defaults.
 */
import { openSettingsStore, type SettingsStore } from '@main/storage/settings-store'
import type { PresenceSettings } from '@shared/online/discord-presence'
import { z } from 'zod'

const schemas = {
  enabled: z.boolean(),
  shareProjectName: z.boolean(),
  sharePageName: z.boolean(),
  shareWordCount: z.boolean(),
  shareProjectWordCount: z.boolean(),
}

let store: SettingsStore<PresenceSettings> | null = null

export function initializePresenceSettings(userDataFolder: string): void {
  store = openSettingsStore(userDataFolder, 'discord-presence', schemas)
}

/**
 * A stored false is kept, since the defaults replace just null and undefined. Without a stored
 * value presence is off, and the project name is the one detail shared.
 */
export const getPresenceSettings = (): PresenceSettings => ({
  enabled: store?.get('enabled') ?? false,
  shareProjectName: store?.get('shareProjectName') ?? true,
  sharePageName: store?.get('sharePageName') ?? false,
  shareWordCount: store?.get('shareWordCount') ?? false,
  shareProjectWordCount: store?.get('shareProjectWordCount') ?? false,
})

export function storePresenceSettings(changes: Partial<PresenceSettings>): void {
  if (!store) throw new Error('Discord presence settings have not been initialized')
  for (const [key, value] of Object.entries(changes)) {
    // A partial change may name a key with the value undefined, which leaves the stored value as
    // it is.
    if (value !== undefined) store.set(key as keyof PresenceSettings, value)
  }
}
