import {
  type LinkedDateMatch,
  useDeleteSharedDate,
  useUnlinkDate,
} from '@pages/foundation/data/attributes/attribute-dates'
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'

export const matchName = ({ entityName, key }: Pick<LinkedDateMatch, 'entityName' | 'key'>) =>
  `${entityName} · ${key}`

type Props = {
  readonly projectId: number
  readonly attributeId: number
  readonly sharedId: number
  /** The other attributes of the shared date. */
  readonly members: readonly LinkedDateMatch[]
  readonly onDone: () => void
}

export function SharedDateMembers({ projectId, attributeId, sharedId, members, onDone }: Props) {
  const { t } = useTranslation()
  const [isManaging, setIsManaging] = useState(false)
  const { mutateAsync: unlinkDate } = useUnlinkDate()
  const { mutateAsync: deleteDate } = useDeleteSharedDate(projectId)
  const unlink = () => attempt(() => unlinkDate(attributeId).then(onDone))
  const count = members.length
  return (
    <>
      {count > 0 && (
        <p className="text-muted-foreground">
          {t('concept.sharedDate.sharedWithUpdates', { count })}
        </p>
      )}
      <ul>
        {members.map(member => (
          <li key={member.attributeId} className="truncate">
            {matchName(member)}
          </li>
        ))}
      </ul>
      <Button variant="outline" size="sm" onClick={count > 0 ? () => setIsManaging(true) : unlink}>
        {t(`concept.sharedDate.${count > 0 ? 'manage' : 'unlink'}`)}
      </Button>
      <Dialog open={isManaging} onOpenChange={setIsManaging}>
        <DialogContent className="max-w-lg">
          <DialogHeader>
            <DialogTitle>{t('concept.sharedDate.manage')}</DialogTitle>
            <DialogDescription>{t('concept.sharedDate.sharedWith', { count })}</DialogDescription>
          </DialogHeader>
          <DialogFooter>
            <Button variant="ghost" onClick={() => setIsManaging(false)}>
              {t('common.cancel')}
            </Button>
            <Button variant="outline" onClick={unlink}>
              {t('concept.sharedDate.unlinkThis')}
            </Button>
            <Button
              variant="destructive"
              onClick={() => attempt(() => deleteDate(sharedId).then(onDone))}
            >
              {t('concept.sharedDate.deleteForEveryone')}
            </Button>
          </DialogFooter>
        </DialogContent>
      </Dialog>
    </>
  )
}
