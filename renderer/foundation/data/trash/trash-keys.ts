import { type Id, keysUnder } from '../keys-under'

export const trashKeys = {
  trash: keysUnder<[projectId: Id]>('trash'),
}
