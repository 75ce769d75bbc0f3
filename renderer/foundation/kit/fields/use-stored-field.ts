import { type KeyboardEvent, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { offerUnsavedWords } from '../../saves/unsaved-words-notice'
import { useSaveOnClose } from '../../saves/use-save-on-close'
import { reportFailure } from '../popups/report-failure'

export type StoredFieldOptions<Value> = {
  /** What is stored. The field shows it unless somebody types. */
  readonly value: Value
  /** The value of what was typed; undefined if it can't be stored: then the field shows `value` again. */
  readonly read: (text: string) => Value | undefined
  readonly write?: (value: Value) => string
  /**
   * Stores a changed value. If it rejects or resolves to false, what was typed stays in the field. A rejection is
   * shown to the writer here; false means that this was done already.
   */
  readonly store: (value: Value) => unknown
  /** Moves the focus after Enter and Escape. Without it the field keeps the focus, as one in a form does. */
  readonly leave?: (field: HTMLElement) => void
  /** Enter begins a new line, and Mod+Enter stores. */
  readonly hasLines?: boolean
  /** Also stores while somebody types, after a pause of this length. Escape then stores the old value again. */
  readonly pauseMs?: number
}

/**
 * Props for a field that stores when it is left: by Enter, by Tab or a press elsewhere, or because its page or the
 * window closes. Escape takes back what was typed.
 */
export function useStoredField<Value>({
  value,
  read,
  write = value => String(value ?? ''),
  store,
  leave,
  hasLines = false,
  pauseMs,
}: StoredFieldOptions<Value>) {
  const [shown, setShown] = useState<{ readonly text: string; readonly isUnsaved?: boolean }>()
  // Refs, since Enter and Escape leave the field before React has rendered again.
  const typed = useRef<string>(undefined)
  const sent = useRef<{ readonly value: Value; readonly outcome: Promise<boolean> }>(undefined)
  /** With `pauseMs`: the stored value from before the typing, and the latest one since. */
  const stored = useRef<{ readonly first: Value; readonly last: Value }>(undefined)
  const pause = useRef<number>(undefined)
  const newest = () => {
    if (sent.current) return sent.current.value
    return stored.current ? stored.current.last : value
  }

  function send(next: Value, text: string): Promise<boolean> {
    const outcome = new Promise(resolve => resolve(store(next)))
      .catch(error => {
        reportFailure(error)
        return false
      })
      .then(answer => {
        const isStored = answer !== false
        // a newer value may have been sent since
        if (sent.current?.outcome !== outcome) return isStored
        sent.current = undefined
        if (!isStored) typed.current ??= text
        else if (stored.current) stored.current = { ...stored.current, last: next }
        const isTyping = typed.current !== undefined
        setShown(isTyping ? { text: typed.current!, isUnsaved: !isStored } : undefined)
        return isStored
      })
    sent.current = { value: next, outcome }
    return outcome
  }
  /** Resolves to whether nothing is left to store. */
  function storeTyped(): Promise<boolean> {
    const text = typed.current
    const next = text === undefined ? undefined : read(text)
    if (text !== undefined && next !== undefined && !Object.is(next, newest()))
      return send(next, text)
    return sent.current?.outcome ?? Promise.resolve(true)
  }
  /** Keeps the typed text in the field: `read` may trim the space before the next word. */
  function storeWhileTyping(): Promise<boolean> {
    if (typed.current !== undefined) stored.current ??= { first: value, last: value }
    return storeTyped()
  }
  function endTyping() {
    typed.current = undefined
    stored.current = undefined
    setShown(sent.current && { text: write(sent.current.value) })
  }
  function save(): Promise<boolean> {
    const outcome = storeTyped()
    endTyping()
    return outcome
  }
  function takeBack() {
    const { first } = stored.current ?? { first: newest() }
    if (!Object.is(first, newest())) void send(first, write(first))
    endTyping()
  }

  useSaveOnClose(storeWhileTyping)
  const saveOnUnmount = useEffectEvent(async () => {
    if (!(await save())) offerUnsavedWords(typed.current ?? '')
  })
  // React fires no blur event when a field unmounts
  useLayoutEffect(() => () => void saveOnUnmount(), [])

  return {
    value: shown?.text ?? write(value),
    'aria-invalid': shown?.isUnsaved || undefined,
    // whoever only looks something up in another program goes on in the middle of a name
    onBlur: () => (document.hasFocus() ? save() : storeWhileTyping()),
    onChange: ({ target }: { readonly target: { readonly value: string } }) => {
      typed.current = target.value
      setShown({ text: target.value })
      window.clearTimeout(pause.current)
      if (pauseMs === 0) void storeWhileTyping()
      else if (pauseMs) pause.current = window.setTimeout(storeWhileTyping, pauseMs)
    },
    onKeyDown: (event: KeyboardEvent<HTMLInputElement | HTMLTextAreaElement>) => {
      const { key, ctrlKey, metaKey, nativeEvent, currentTarget } = event
      // this Enter or Escape is for the input method
      if (nativeEvent.isComposing) return
      if (key === 'Escape') {
        // with nothing typed, Escape closes the popup around the field
        if (typed.current !== undefined) {
          event.preventDefault()
          event.stopPropagation()
        }
        takeBack()
      } else if (key === 'Enter' && (!hasLines || ctrlKey || metaKey)) {
        event.preventDefault()
        void save()
      } else return
      leave?.(currentTarget)
    },
  }
}

/** A name is never empty, and holds one line of text. */
export const readName = (text: string) => text.replaceAll(/\s*\n\s*/g, ' ').trim() || undefined
