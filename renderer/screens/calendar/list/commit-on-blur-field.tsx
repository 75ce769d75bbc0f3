import { Input, Textarea } from '@pages/foundation/kit/fields/input'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useNewNameField } from '@pages/workspace/names/new-name-field'
import { type ChangeEvent, useEffect, useEffectEvent, useRef, useState } from 'react'

type CommitOnBlurFieldProps = {
  readonly value: string | null
  /** Gets the trimmed text when it has changed. After a rejection the field keeps the text. */
  readonly onCommit: (text: string) => Promise<unknown>
  /** Also commits while the writer types, after a pause of this length. */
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

/** A stored text that is written when the field is left, or removed while the writer is still in it. */
export function CommitOnBlurField(props: CommitOnBlurFieldProps) {
  const { value, onCommit, pauseMs, multiline, isNew = false } = props
  const nameField = useNewNameField(isNew)
  const [typed, setTyped] = useState<string | null>(null)
  const lastWrite = useRef<{ readonly text: string; readonly done: Promise<boolean> } | null>(null)

  /** Resolves to whether the typed text is stored. */
  async function commit(): Promise<boolean> {
    const text = typed?.trim()
    if (text === undefined || text === (lastWrite.current?.text ?? value?.trim() ?? '')) {
      return lastWrite.current?.done ?? true
    }
    const forget = () => {
      lastWrite.current = null
      return false
    }
    lastWrite.current = { text, done: onCommit(text).then(() => true, forget) }
    return lastWrite.current.done
  }

  async function finish() {
    const isStored = await commit()
    if (!isStored) return
    if (lastWrite.current?.text === typed?.trim()) lastWrite.current = null
    setTyped(current => (current === typed ? null : current))
  }

  useSaveOnLeave(commit)
  const commitLatest = useEffectEvent(() => void commit())
  useEffect(() => {
    if (typed === null || pauseMs === undefined) return
    const timer = setTimeout(() => commitLatest(), pauseMs)
    return () => clearTimeout(timer)
  }, [typed, pauseMs])

  const field = {
    value: typed ?? value ?? '',
    placeholder: props.placeholder ?? props.label,
    maxLength: props.maxLength,
    'aria-label': props.label,
    'data-testid': props.testId,
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      setTyped(event.target.value),
    onBlur: finish,
  }
  return multiline ? (
    <Textarea {...field} className="min-h-[60px] resize-none" />
  ) : (
    <Input
      {...field}
      ref={nameField}
      className={props.className}
      onKeyDown={event => event.key === 'Enter' && !event.nativeEvent.isComposing && finish()}
    />
  )
}
