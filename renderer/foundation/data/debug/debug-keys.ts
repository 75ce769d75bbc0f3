/*
 * Builds the cache keys for the debug logs and the migration details.
 */
import { keysUnder } from '../keys-under'

export const debugKeys = {
  debugLogs: keysUnder('debugLogs'),
  migrationDebugInfo: keysUnder('migrationDebugInfo'),
}
