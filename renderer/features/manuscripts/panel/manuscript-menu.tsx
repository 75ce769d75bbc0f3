import Add01Icon from '@hugeicons/core-free-icons/Add01Icon'
import ArrowDown01Icon from '@hugeicons/core-free-icons/ArrowDown01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { useDeleteManuscript } from '@pages/foundation/data/manuscripts/manuscripts'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { RenameSubmenu } from '@pages/foundation/kit/menus/rename-submenu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useState } from 'react'
import { useSelectedManuscript } from '../manuscript-state'

type MenuProps = {
  readonly manuscript: ManuscriptDetail
  readonly onRename: (name: string) => Promise<boolean>
  readonly onCreate: () => void
}

export function ManuscriptMenu({ manuscript, onRename, onCreate }: MenuProps) {
  const { t } = useTranslation()
  const { manuscripts = [], select } = useSelectedManuscript()
  const [isOpen, setOpen] = useState(false)
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <DropdownMenu open={isOpen} onOpenChange={setOpen}>
        <DropdownMenuTrigger
          render={
            <Button
              variant="ghost"
              size="iconXs"
              aria-label={t('sidebar.manuscripts.openManuscriptActionsMenu')}
            />
          }
        >
          <LineIcon icon={ArrowDown01Icon} />
        </DropdownMenuTrigger>
        <DropdownMenuContent className="w-56">
          <DropdownMenuRadioGroup
            className="max-h-48 overflow-y-auto"
            value={manuscript.id}
            onValueChange={select}
          >
            {manuscripts.map(({ id, name }) => (
              <DropdownMenuRadioItem key={id} value={id} closeOnClick>
                <span className="truncate">{name}</span>
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
          <DropdownMenuSeparator />
          <RenameSubmenu
            label={t('sidebar.manuscripts.rename')}
            placeholder={t('common.name')}
            currentName={manuscript.name}
            onRename={async name => (await onRename(name)) && setOpen(false)}
          />
          <DropdownMenuItem onClick={onCreate}>
            <LineIcon icon={Add01Icon} />
            {t('sidebar.manuscripts.createManuscript')}
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => setAsking(true)}>
            <LineIcon icon={Delete02Icon} />
            {t('common.delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {isAsking && <DeleteManuscriptDialog current={manuscript} onClose={() => setAsking(false)} />}
    </>
  )
}

function DeleteManuscriptDialog({
  current,
  onClose,
}: {
  readonly current: ManuscriptDetail
  readonly onClose: () => void
}) {
  const { t } = useTranslation()
  // Fixed, since the panel may show another manuscript meanwhile.
  const [manuscript] = useState(current)
  const { mutate: remove, isPending } = useDeleteManuscript()
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={onClose}
      title={t('sidebar.manuscripts.deleteTitle')}
      description={t('sidebar.manuscripts.deleteDescription', { name: manuscript.name })}
      loading={isPending}
      onConfirm={() =>
        remove(manuscript, {
          onSuccess: onClose,
          onError: () => toast.error(t('sidebar.manuscripts.deleteFailed')),
        })
      }
    />
  )
}
