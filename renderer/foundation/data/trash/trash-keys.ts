import { type Id, keysUnder } from '../keys-under'

export const trashKeys = {
  trash: keysUnder<[projectId: Id]>('trash'),
  permanentDeletion:
    keysUnder<[type: string | undefined, id: Id | undefined]>('permanent-deletion'),
}
