import { type ReactNode, Suspense, useEffectEvent, useLayoutEffect } from 'react'
import { onNextEscape } from './escape-to-cancel'
import { takeTypedName } from './new-name-field'
import { dropTyping, holdTyping } from './typed-ahead'

type WaitingProps = {
  /** Called for an Escape before the dialog is there. */
  readonly onCancel: () => void
  /** The first field that the dialog gives the focus to has what was typed until then. */
  readonly hasField?: boolean
}

/** Around a dialog that loads on demand. */
export const DialogToCome = ({
  children,
  ...props
}: WaitingProps & { readonly children: ReactNode }) => (
  <Suspense fallback={<Waiting {...props} />}>{children}</Suspense>
)

function Waiting({ onCancel, hasField = false }: WaitingProps) {
  const cancel = useEffectEvent(onCancel)
  useLayoutEffect(() => {
    if (hasField) {
      holdTyping({ takesEnter: true })
      window.addEventListener('focusin', handOver)
    }
    return onNextEscape(() => {
      if (hasField) {
        window.removeEventListener('focusin', handOver)
        dropTyping()
      }
      cancel()
    })
  }, [hasField])
  return <span hidden data-dialog-to-come />
}

function handOver({ target }: FocusEvent) {
  // the menu that asked for the dialog may have a field too, and is still closing
  if (!(target instanceof HTMLInputElement) || target.closest('.menu')) return
  window.removeEventListener('focusin', handOver)
  // a name that was begun before goes on
  takeTypedName(target, target.value.length)
}
