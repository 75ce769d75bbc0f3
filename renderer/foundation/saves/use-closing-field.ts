import { messageOf } from '@shared/utils/message-of'
import { useLayoutEffect, useRef, useState } from 'react'
import { toast } from '../kit/popups/toast'
import { useSaveOnLeave } from './use-save-on-close'

type ClosingField = {
  /** Undefined if there is nothing to store. A promise of false says that the writer knows why it was not stored. */
  readonly store: () => Promise<unknown> | undefined
  readonly onClose: () => void
  /** Given back in a notice if they are refused after the field has gone. */
  readonly words: string
  readonly explain?: (error: unknown) => string
}

/**
 * For a field that closes once its words are stored. A page that goes both unmounts and blurs it, and Enter may have
 * come before: that stores them once. `close` drops them.
 */
export function useClosingField({ store, onClose, words, explain = messageOf }: ClosingField) {
  const [refused, setRefused] = useState<{ readonly words: string; readonly problem: string }>()
  const saving = useRef<Promise<boolean>>(undefined)
  const isOver = useRef(false)
  const close = () => {
    isOver.current = true
    onClose()
  }
  const finish = (isStored: boolean) => {
    if (!isStored) saving.current = undefined
    // the writer may be in another field by now
    else if (!isOver.current) close()
    return isStored
  }
  const refuse = (error: unknown) => {
    const problem = explain(error)
    setRefused({ words, problem })
    if (isOver.current) toast.error(problem, { description: words })
    return finish(false)
  }
  /** Resolves to whether nothing is left to store. */
  const save = async () => {
    if (!isOver.current)
      saving.current ??= store()?.then(answer => finish(answer !== false), refuse)
    return saving.current ?? true
  }
  useSaveOnLeave(save)
  useLayoutEffect(() => {
    isOver.current = false
    return () => {
      isOver.current = true
    }
  }, [])
  return { save, close, problem: refused?.words === words ? refused.problem : undefined }
}
