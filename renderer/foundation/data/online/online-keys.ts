/*
 * Holds the cache keys for the online status and activity, Discord presence and community
 * languages.
 */
import { keysUnder } from '../keys-under'

export const onlineKeys = {
  onlineStatus: keysUnder('online', 'status'),
  onlineActivity: keysUnder('online', 'activity'),
  discordPresence: keysUnder('discord-presence'),
  installedLanguages: keysUnder('community-languages', 'installed'),
  availableLanguages: keysUnder('community-languages', 'available'),
}
