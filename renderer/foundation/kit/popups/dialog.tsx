import { AlertDialog as AlertPrimitive } from '@base-ui/react/alert-dialog'
import { Dialog as Primitive } from '@base-ui/react/dialog'
import { createContext, type FocusEvent, use, useRef } from 'react'
import { useTranslation } from '../../texts/translate'
import { mergeClassNames } from '../class-names'
import { goToNextField } from '../focus/next-field'
import { Glyph } from '../glyph'
import { type PartProps, part } from '../part'
import { isTopDialogWrittenIn, isWrittenIn, noteTyping } from './dialog-drafts'

type DialogProps = Primitive.Root.Props & {
  /**
   * Hides the dialog as soon as its form is submitted, since the writer types on in the text. If what was entered
   * can't be saved, it opens again as it was left.
   */
  readonly isSaving?: boolean
}

/** Whether the dialog keeps its fields while it is hidden. */
const KeptContext = createContext(false)

/**
 * A press outside closes it, unless somebody has written in it; with `disablePointerDismissal={false}` also then.
 */
export const Dialog = ({
  isSaving,
  open,
  disablePointerDismissal,
  onOpenChange,
  ...props
}: DialogProps) => (
  <KeptContext value={isSaving !== undefined}>
    <Primitive.Root
      {...props}
      open={isSaving ? false : open}
      disablePointerDismissal={disablePointerDismissal}
      onOpenChange={(isOpen, details) => {
        const isStray = details.reason === 'outside-press' && disablePointerDismissal !== false
        if (isStray && isTopDialogWrittenIn()) details.cancel()
        else onOpenChange?.(isOpen, details)
      }}
    />
  </KeptContext>
)

/** A question that must be answered: a press outside does not close it. Its content is a dialog's. */
export const AlertDialog = AlertPrimitive.Root

export const DialogTrigger = Primitive.Trigger
export const DialogClose = Primitive.Close
export const DialogHeader = part('div', 'dialog-header', 'mb-4 grid gap-2 pe-6')
export const DialogTitle = part(
  Primitive.Title,
  'dialog-title',
  'font-serif text-lg font-medium text-balance',
)
export const DialogDescription = part(
  Primitive.Description,
  'dialog-description',
  'text-base text-pretty text-muted-foreground',
)
export const DialogFooter = part('div', 'dialog-footer', 'mt-5 flex flex-wrap justify-end gap-2')

export function DialogPopup(props: Primitive.Popup.Props) {
  /** Where the focus was last. It is there again when a dialog that could not be saved comes back. */
  const focused = useRef<HTMLElement>(null)
  // What is typed takes the place of the name that a dialog opens with, but goes on from one that the writer typed.
  const selectFirstField = ({ target, currentTarget }: FocusEvent<HTMLElement>) => {
    // what opens out of the dialog reports its focus here, too
    if (target === currentTarget || !currentTarget.contains(target)) return
    const hasBegun = focused.current !== null
    focused.current = target
    if (hasBegun) return
    // `select()` would take the focus back from where an Enter that was typed ahead has led it by now
    if (target !== document.activeElement) return
    if (target instanceof HTMLInputElement && !isWrittenIn(target)) target.select()
  }
  return (
    <Primitive.Popup
      initialFocus={() => focused.current ?? true}
      finalFocus={false}
      onFocus={selectFirstField}
      onInput={noteTyping}
      onKeyDown={goToNextField}
      {...props}
    />
  )
}

interface ContentProps extends PartProps<typeof Primitive.Popup> {
  showClose?: boolean
}

export function DialogContent({ showClose = true, className, children, ...props }: ContentProps) {
  const { t } = useTranslation()
  return (
    <Primitive.Portal keepMounted={use(KeptContext)}>
      {/* Forced, or a dialog opened from another would not stand out from it. */}
      <Primitive.Backdrop forceRender className="backdrop" />
      <Primitive.Viewport className="pointer-events-none fixed inset-0 grid place-items-center p-4">
        <DialogPopup
          className={mergeClassNames('dialog pointer-events-auto max-w-md', className)}
          {...props}
        >
          {children}
          {showClose && (
            <Primitive.Close className="dialog-close">
              <Glyph name="cross" />
              <span className="sr-only">{t('common.close')}</span>
            </Primitive.Close>
          )}
        </DialogPopup>
      </Primitive.Viewport>
    </Primitive.Portal>
  )
}
