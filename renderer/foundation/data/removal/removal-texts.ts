import { formatNameList } from '@pages/foundation/format/lists'
import { translate } from '@pages/foundation/texts/translate'
import type { Removed, RemovedItems } from '@shared/removal/removal'
import { shortenName } from '@shared/utils/cut-text'

const LONGEST_NAME = 60

/** "2 notes". */
const nameItems = ({ kind, count }: RemovedItems) => translate(`removal.kinds.${kind}`, { count })

/** "“Companion”", or "12 months". */
const nameRemoved = (removed: RemovedItems & Pick<Removed, 'name'>) =>
  removed.name
    ? translate('removal.named', { name: shortenName(removed.name, LONGEST_NAME) })
    : nameItems(removed)

/** "3 relationships and 2 notes"; empty when nothing goes along. */
const nameAlong = ({ along }: Pick<Removed, 'along'>) => formatNameList(along.map(nameItems))

export function describeRemoved(removed: Removed): string {
  if (removed.kind === 'placedCard') return translate('removal.cardsArranged')
  const what = nameRemoved(removed)
  if (removed.kind === 'assignedLabel') return translate('removal.takenOff', { what })
  const along = nameAlong(removed)
  return along
    ? translate(`removal.${removed.outcome}With`, { what, along })
    : translate(`removal.${removed.outcome}`, { what })
}

/** For the question before. */
export const warnOfAlong = (removed: Removed) =>
  removed.along.length > 0
    ? translate('removal.goesAlong', { along: nameAlong(removed) })
    : undefined

export const describeNotesInTrash = ({ notesInTrash: count }: Removed) =>
  count > 0 ? translate('deleted.toast.notesLeft', { count }) : undefined
