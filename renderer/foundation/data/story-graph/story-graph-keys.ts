import { type Id, keysUnder } from '../keys-under'

export const storyGraphKeys = {
  graphPreferences: keysUnder<[projectId: Id]>('graphPreferences'),
}
