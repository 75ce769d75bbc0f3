import {
  type LinkedDateMatch,
  useDeleteSharedDate,
  useUnlinkDate,
} from '@pages/foundation/data/attributes/attribute-dates'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { Button } from '@pages/foundation/kit/button'
import { NameHint } from '@pages/foundation/kit/name-hint'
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

/** Whose date it is, and which of several people or chapters of one name that is. */
export function MatchName({ match }: { readonly match: LinkedDateMatch }) {
  const { entityType, entityId, entityName, key } = match
  const hintOf = useNamesakeHints()
  return (
    <>
      <span className="truncate">{`${entityName} · ${key}`}</span>
      <NameHint text={hintOf(entityType, entityId)} />
    </>
  )
}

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
          <li key={member.attributeId} className="flex">
            <MatchName match={member} />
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
