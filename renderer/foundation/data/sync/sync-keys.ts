import { keysUnder } from '../keys-under'

export const syncKeys = {
  syncStatus: keysUnder('syncStatus'),
  syncSetupCheck: keysUnder('syncSetupCheck'),
}
