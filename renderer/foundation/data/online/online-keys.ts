import { keysUnder } from '../keys-under'

export const onlineKeys = {
  onlineStatus: keysUnder('online', 'status'),
  onlineActivity: keysUnder('online', 'activity'),
}
