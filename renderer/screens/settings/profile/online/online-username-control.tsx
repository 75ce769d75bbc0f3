/*
 * Derives its menu from the online status. Unless online is enabled it offers the way to the
 * setting, with a username it shows the name and the sign-out, and with neither a username nor a
 * block it opens the sign-in dialog at the email or the reserve step. Errors of the account
 * actions come back as codes and appear as toasts, while the sign-in panel shows its own.
 */
import Globe02Icon from '@hugeicons/core-free-icons/Globe02Icon'
import { useOnlineAccount, useOnlineStatus } from '@pages/foundation/data/online/online-account'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { Dialog, DialogContent } from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { useState } from 'react'
import { OnlineSignInPanel, type SignInStep } from './online-sign-in-panel'

/** The globe beside the writer's name: connects a username, shows it, or disconnects. */
export function OnlineUsernameControl() {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const account = useOnlineAccount()
  const status = useOnlineStatus().data
  const username = status?.connection?.username
  // The open flag and the step change in one go, so the dialog cannot open with the step of an
  // earlier choice.
  const [dialog, setDialog] = useState({ isOpen: false, step: 'email' as SignInStep })
  // Also serves as `onOpenChange`, whose argument it ignores. The dialog is opened only by the
  // menu items through `setDialog`, so a change reported by the dialog itself is taken as closing.
  const closeDialog = () => setDialog({ ...dialog, isOpen: false })

  // Runs when the menu opens while a username is known. Only the two errors named here reach the
  // user; any other outcome ends without a message.
  const check = async () => {
    const error = await account.check()
    if (error === 'sign-in-again' || error === 'storage-unavailable')
      toast.warning(t(`online.errors.${error}`))
  }
  // Reports every error but 'cancelled', unlike `check`, because here the user asked for the
  // action and should learn that it did not work.
  const disconnect = async () => {
    const error = await account.signOut()
    if (error && error !== 'cancelled') toast.warning(t(`online.errors.${error}`))
  }
  // The trigger is a bare icon, so this text is its tooltip. Without a username an enabled status
  // gives 'notConnected'. A status that is still loading has no `enabled` and gives 'disabled', in
  // line with the menu, which then offers the setting.
  const label = username
    ? t('online.profile.status.connected', { username })
    : t(`online.profile.status.${status?.enabled ? 'notConnected' : 'disabled'}`)

  // The check on opening is not awaited, so the menu does not wait for its answer.
  return (
    <>
      <DropdownMenu onOpenChange={isOpen => isOpen && username && void check()}>
        <DropdownMenuTrigger
          data-testid="online-username-control"
          data-connected={!!username}
          aria-busy={account.pending}
          render={<Button variant="ghost" size="iconSm" tooltip={label} tooltipPosition="bottom" />}
        >
          <LineIcon icon={Globe02Icon} className={username && 'text-primary-text'} />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="center" className="max-w-80">
          {!status?.enabled && (
            <DropdownMenuItem
              onClick={() =>
                goTo(settingsPath('modules'), { hash: settingsItemAnchorId('online') })
              }
            >
              {t('online.profile.enable')}
            </DropdownMenuItem>
          )}
          {username && (
            <>
              <div className="px-2 py-1">
                <p className="font-semibold wrap-anywhere">@{username}</p>
                {status.sessionOnly && (
                  <p className="text-xs text-muted-foreground">{t('online.profile.sessionOnly')}</p>
                )}
              </div>
              <DropdownMenuItem disabled={account.pending} onClick={disconnect}>
                {t('online.profile.disconnect')}
              </DropdownMenuItem>
            </>
          )}
          {status?.enabled && !username && (
            <>
              <DropdownMenuItem onClick={() => setDialog({ isOpen: true, step: 'email' })}>
                {t('online.profile.connect')}
              </DropdownMenuItem>
              <DropdownMenuItem onClick={() => setDialog({ isOpen: true, step: 'reserve' })}>
                {t('online.profile.reserve')}
              </DropdownMenuItem>
            </>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      <Dialog open={dialog.isOpen} onOpenChange={closeDialog}>
        <DialogContent>
          <OnlineSignInPanel
            firstStep={dialog.step}
            onConnected={() => {
              // The panel calls this only after a code was verified without an error, so there is
              // no failure to handle here.
              closeDialog()
              toast.success(t('online.profile.connected'))
            }}
          />
        </DialogContent>
      </Dialog>
    </>
  )
}
