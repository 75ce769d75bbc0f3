import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import ViewOffIcon from '@hugeicons/core-free-icons/ViewOffIcon'
import { useUpdateManuscriptEntry } from '@pages/foundation/data/manuscripts/manuscript-entries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { RenameSubmenu } from '@pages/foundation/kit/menus/rename-submenu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { ManuscriptEntry } from '@shared/manuscript/records'
import { memo, useState } from 'react'

type MenuProps = {
  readonly entry: ManuscriptEntry
  readonly name: string
  readonly onRemove: (entry: ManuscriptEntry) => void
}

export const ManuscriptEntryMenu = memo(function ManuscriptEntryMenu({
  entry,
  name,
  onRemove,
}: MenuProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  return (
    <DropdownMenu open={isOpen} onOpenChange={setOpen}>
      <DropdownMenuTrigger
        render={
          <Button
            variant="ghost"
            size="iconXs"
            className="manuscript-actions"
            aria-label={t('common.shared.actionOn', {
              action: t('common.shared.moreActions'),
              name,
            })}
          />
        }
      >
        <LineIcon icon={MoreHorizontalIcon} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        {entry.type !== 'empty_page_separator' && (
          <>
            <EntryItems entry={entry} onRenamed={() => setOpen(false)} />
            <DropdownMenuSeparator />
          </>
        )}
        <DropdownMenuItem variant="destructive" onClick={() => onRemove(entry)}>
          <LineIcon icon={Delete02Icon} />
          {t('common.remove')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
})

function EntryItems({
  entry,
  onRenamed,
}: {
  readonly entry: ManuscriptEntry
  readonly onRenamed: () => void
}) {
  const { t } = useTranslation()
  const { mutateAsync: update } = useUpdateManuscriptEntry(entry.manuscriptId)
  const entryId = entry.id
  if (entry.type === 'title') {
    return (
      <RenameSubmenu
        label={t('sidebar.manuscripts.entry.renameTitle')}
        placeholder={t('sidebar.manuscripts.entry.titlePlaceholder')}
        currentName={entry.title}
        onRename={async title => (await attempt(() => update({ entryId, title }))) && onRenamed()}
      />
    )
  }
  const showsTitle = entry.showTitle === 1
  return (
    <>
      {entry.segmentId !== null && (
        <DropdownMenuItem render={<PageLink to={entityPath('segment', entry.segmentId)} />}>
          <LineIcon icon={File02Icon} />
          {t('common.shared.openSegment')}
        </DropdownMenuItem>
      )}
      <DropdownMenuItem
        onClick={() => attempt(() => update({ entryId, show_title: showsTitle ? 0 : 1 }))}
      >
        <LineIcon icon={showsTitle ? ViewOffIcon : ViewIcon} />
        {t(`sidebar.manuscripts.entry.${showsTitle ? 'hide' : 'show'}SegmentTitle`)}
      </DropdownMenuItem>
    </>
  )
}
