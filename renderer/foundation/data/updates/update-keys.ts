/*
 * Cache keys for the updater's status and changelog, both under 'updates'.
 */
import { keysUnder } from '../keys-under'

export const updateKeys = {
  status: keysUnder('updates', 'status'),
  changelog: keysUnder('updates', 'changelog'),
}
