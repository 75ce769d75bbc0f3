/*
 * Puts the outcome of a restore into words: what to call the item, where to look for it if its old
 * place can't show it, and why it failed. Items and errors are sorted into cases, and each case
 * picks one text key. Nothing is kept between calls.
 */
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { isMissingParentError, isNameTakenError } from '@shared/storage/constraint-failures'
import { shortenName } from '@shared/utils/cut-text'
import { isNotFoundError } from '@shared/utils/not-found'
import { holderOf } from './deleted-with'
import type { DeletedItem, MissingPlace } from './use-trash'

/**
 * A new kind of deleted item fails to compile until it has a name here.
 */
const kindNames = {
  segment: 'common.segment',
  concept: 'common.concept',
  type: 'common.type',
  relationshipType: 'common.relationshipType',
  note: 'common.note',
  folder: 'common.shared.folder',
  label: 'common.tag',
} as const satisfies Record<DeletedItem['type'], PlainTextKey>

const LONGEST_NAME = 60

/**
 * A missing or blank name becomes an empty text before it is shortened, and an empty result falls
 * back to the kind.
 */
export const nameOfRestored = (type: DeletedItem['type'], name: string | undefined) =>
  shortenName(name?.trim() ?? '', LONGEST_NAME) || translate(kindNames[type])

/** Why a note stays in the trash, and what brings it back. */
export const missingPlaceText = (place: MissingPlace) =>
  translate(place === 'gone' ? 'deleted.toast.placeGone' : 'deleted.toast.placeInTrash')

/** Where to find a restored item that can't be where it was. */
export function placeOfRestored(
  item: DeletedItem,
  trash: readonly DeletedItem[],
): string | undefined {
  // Compared with false, since an item without this flag, or without meta, must go on to the check
  // of its holder.
  if (item.meta?.has_place === false) return translate('deleted.toast.noteWithoutPlace')
  // Found only if the old folder or type is itself in the list passed in, so that list has to be
  // current.
  const holder = holderOf(item, trash)
  if (holder?.type === 'folder') return translate('deleted.toast.folderInTrash')
  if (holder?.type === 'type') return translate('deleted.toast.typeInTrash')
  return undefined
}

/**
 * A missing item and a missing parent share one text; an error of no known kind gets the general
 * one.
 */
export function restoreFailureText(error: unknown): string {
  if (isNameTakenError(error)) return translate('deleted.toast.nameTaken')
  const isOrphan = isNotFoundError(error) || isMissingParentError(error)
  return translate(isOrphan ? 'deleted.toast.parentMissing' : 'deleted.toast.failedRestore')
}
