/*
 * Keeps a list of notices outside React and draws it on the page. The functions of `toast` add to
 * the shared manager `toasts`, and `Toaster` gives that manager to the provider from which
 * `ToastList` reads. A notice with `undo` is also offered to the Ctrl+Z listener, which runs while
 * `Toaster` is mounted. Button and key share one function, and closing the notice withdraws the
 * offer.
 */
import { Toast as Primitive } from '@base-ui/react/toast'
import { type ComponentProps, useEffect } from 'react'
import { translate, useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { Glyph } from '../glyph'
import { listenForUndo, offerUndoByKey, withdrawUndoByKey } from './undo-by-key'

/**
 * Made at module level, so that code without a component, such as `reportFailure`, can show a
 * notice.
 */
const toasts = Primitive.createToastManager()

interface ToastOptions {
  /** An explanation in one sentence. */
  description?: string
  /** Stays until the writer closes it. */
  persists?: boolean
  /** How long it stays; five seconds when absent. */
  durationMs?: number
  /** An action button. */
  action?: { label: string; onClick: () => void }
  /** Undoes what the notice reports: by its button "Undo", and by Ctrl+Z until something is written. */
  undo?: () => void
  /**
   * Runs however the notice closes, also after its action button or Ctrl+Z.
   */
  onClose?: () => void
}

const show =
  (type: 'success' | 'warning' | 'error') =>
  (title: string, options: ToastOptions = {}) => {
    const { undo, description, persists, durationMs, onClose } = options
    // `undo` wins: an `action` passed along with it is not shown, as there is room for one button.
    const action = undo ? { label: translate('deleted.toast.undo'), onClick: undo } : options.action
    // Reads `id` before it is declared below. That works because this runs only on a later press,
    // when `add` has returned.
    const act = () => {
      action?.onClick()
      toasts.close(id)
    }
    // A timeout of 0 means that the notice never closes by itself, and `undefined` leaves the time
    // to the library.
    const id: string = toasts.add({
      type,
      title,
      description,
      timeout: persists ? 0 : durationMs,
      // Without the withdrawal, Ctrl+Z would still undo something whose notice is gone from the
      // screen.
      onClose: () => {
        withdrawUndoByKey(id)
        onClose?.()
      },
      priority: type === 'success' ? 'low' : 'high',
      actionProps: action && { children: action.label, onClick: act },
    })
    // Offers `act` and not `undo`, so that the key closes the notice too. Otherwise the offer
    // would remain, and a second Ctrl+Z would run the same undo again.
    if (undo) offerUndoByKey(id, act)
    return id
  }

/** Short notices; callable from anywhere. */
export const toast = {
  success: show('success'),
  warning: show('warning'),
  error: show('error'),
  dismiss: toasts.close,
}

/** Where toasts appear. The page has one. */
export function Toaster(props: ComponentProps<'div'>) {
  const { t } = useTranslation()
  // `listenForUndo` returns the function that removes its listeners, which React calls on unmount.
  useEffect(listenForUndo, [])
  return (
    <Primitive.Provider toastManager={toasts}>
      <Primitive.Portal>
        <Primitive.Viewport
          data-slot="toaster"
          aria-label={t('ui.notifications')}
          className="toaster"
          {...props}
        >
          <ToastList />
        </Primitive.Viewport>
      </Primitive.Portal>
    </Primitive.Provider>
  )
}

function ToastList() {
  const { t } = useTranslation()
  // Works only below the provider, which is why the list is a component of its own and not part of
  // `Toaster`.
  const { toasts: shown } = Primitive.useToastManager()
  return shown.map(each => (
    <Primitive.Root key={each.id} toast={each} swipeDirection="up" className="toast">
      <Glyph name={each.type === 'success' ? 'check' : 'alert'} size={16} className="toast-glyph" />
      <div className="flex-1 text-pretty">
        <Primitive.Title render={<p />} />
        <Primitive.Description className="text-muted-foreground" />
      </div>
      <Primitive.Action
        data-keeps-focus=""
        data-one-click=""
        render={<Button variant="secondary" size="xs" />}
      />
      <Primitive.Close
        data-keeps-focus=""
        render={<Button variant="ghost" size="iconXs" aria-label={t('common.close')} />}
      >
        <Glyph name="cross" size={12} />
      </Primitive.Close>
    </Primitive.Root>
  ))
}
