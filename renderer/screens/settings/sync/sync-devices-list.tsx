/*
 * Lists the computers that take part in sync and lets the user remove one after confirming. A
 * row's menu only records the device's name and opens the dialog, which the list owns; confirming
 * runs the removal, reports the outcome in a toast and closes the dialog. The same rule for "open
 * there" feeds both the note in a row and the warning in the dialog.
 */
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { useRemoveSyncDevice } from '@pages/foundation/data/sync/sync-settings'
import { Badge } from '@pages/foundation/kit/badge'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncDevice } from '@shared/sync/sync-status'
import { useId, useState } from 'react'
import { SettingsIcon } from '../frame/settings-icon'
import { SyncListRow } from './sync-list-row'
import { syncDeviceActivityLabel } from './sync-setting-texts'

/**
 * A retired device never counts as open, even if it still has an `openSince`.
 */
const isOpenThere = ({ retired, openSince }: SyncDevice) => !retired && openSince !== null

/**
 * Row keys, the removal and the in-use check all go by the device's name, so names must be unique
 * within `devices`.
 */
export function SyncDevicesList({ devices }: { devices: readonly SyncDevice[] }) {
  const { t } = useTranslation()
  const titleId = useId()
  // The name outlasts `isOpen`, for the dialog to fade out with.
  const [{ device, isOpen }, setRemoval] = useState({ device: '', isOpen: false })
  const { mutateAsync, isPending } = useRemoveSyncDevice()
  // Keeps the name and changes only `isOpen`; clearing both would blank the name in the dialog's
  // texts during the fade.
  const close = () => setRemoval({ device, isOpen: false })

  // Awaited: removing the last computer unmounts this list before the response, and callbacks of `mutate` would not
  // run.
  async function remove() {
    // A rejection becomes null, so a failed call and a result with a status other than 'removed'
    // end in the same error toast.
    const result = await mutateAsync(device).catch(() => null)
    if (result?.status === 'removed') {
      toast.success(t('updates.backups.sync.removeDeviceSuccess', { device }))
    } else toast.error(t('updates.backups.sync.removeDeviceFailed', { device }))
    // Reached after success and failure alike, so a retry starts again from the row's menu.
    close()
  }

  // Worked out from the current list on each render, so the warning can appear or go while the
  // dialog is open.
  const isInUse = devices.some(each => each.name === device && isOpenThere(each))
  // During a removal the dialog ignores requests to close, and all the row menus are disabled.
  return (
    <section data-testid="sync-settings-devices" aria-labelledby={titleId}>
      <h4 id={titleId} className="text-xs text-muted-foreground">
        {t('updates.backups.sync.devicesTitle')}
      </h4>
      <ul>
        {devices.map(each => (
          <SyncDeviceRow
            key={each.name}
            device={each}
            disabled={isPending}
            onRemove={() => setRemoval({ device: each.name, isOpen: true })}
          />
        ))}
      </ul>
      <DeleteConfirmDialog
        open={isOpen}
        onOpenChange={() => isPending || close()}
        title={t('updates.backups.sync.removeDeviceTitle', { device })}
        description={t('updates.backups.sync.removeDeviceDescription', { device })}
        warning={
          isInUse ? t('updates.backups.sync.removeDeviceOpenWarning', { device }) : undefined
        }
        cancelText={t('updates.backups.sync.removeDeviceCancel')}
        confirmText={t('updates.backups.sync.removeDeviceConfirm')}
        loadingText={t('updates.backups.sync.removingDevice')}
        loading={isPending}
        onConfirm={remove}
      />
    </section>
  )
}

interface SyncDeviceRowProps {
  device: SyncDevice
  disabled: boolean
  onRemove: () => void
}

function SyncDeviceRow({ device, disabled, onRemove }: SyncDeviceRowProps) {
  const { t } = useTranslation()
  // Being retired takes precedence over being open. A device that is neither yields false, and the
  // row then leaves the note out.
  const note = device.retired ? (
    <Badge>{t('updates.backups.sync.deviceRetired')}</Badge>
  ) : (
    isOpenThere(device) && t('updates.backups.sync.deviceAlsoOpen')
  )
  // Carries the device's name, since the icon buttons would otherwise be indistinguishable to a
  // screen reader.
  const label = t('updates.backups.sync.deviceActions', { device: device.name })
  return (
    <SyncListRow name={device.name} note={note} detail={syncDeviceActivityLabel(t, device)}>
      <DropdownMenu>
        <DropdownMenuTrigger disabled={disabled} render={<Button variant="icon" tooltip={label} />}>
          <SettingsIcon icon={MoreHorizontalIcon} />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DropdownMenuItem variant="destructive" onClick={onRemove}>
            {t('updates.backups.sync.removeDevice')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </SyncListRow>
  )
}
