import { Input, Textarea } from '@pages/foundation/kit/fields/input'
import { useStoredField } from '@pages/foundation/kit/fields/use-stored-field'
import { useNewNameField } from '@pages/workspace/names/new-name-field'

type CommitOnBlurFieldProps = {
  readonly value: string | null
  /** A calendar's requests tell the writer themselves when they fail. */
  readonly onCommit: (text: string) => Promise<unknown>
  readonly pauseMs?: number
  readonly multiline?: boolean
  readonly label: string
  readonly placeholder?: string
  readonly maxLength?: number
  readonly className?: string
  readonly testId?: string
  /** The name of a row that was just added: takes the focus. */
  readonly isNew?: boolean
}

/** A stored text of a calendar. */
export function CommitOnBlurField({
  value,
  onCommit,
  pauseMs,
  multiline = false,
  label,
  placeholder = label,
  testId,
  isNew = false,
  ...props
}: CommitOnBlurFieldProps) {
  const nameField = useNewNameField(isNew)
  const field = {
    ...useStoredField({
      value: value ?? '',
      read: text => text.trim(),
      store: text => onCommit(text).catch(() => false),
      hasLines: multiline,
      pauseMs,
    }),
    placeholder,
    'aria-label': label,
    'data-testid': testId,
  }
  return multiline ? (
    <Textarea {...field} className="min-h-[60px] resize-none" />
  ) : (
    <Input {...props} {...field} ref={nameField} />
  )
}
