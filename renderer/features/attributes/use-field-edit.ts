import { toast } from '@pages/foundation/kit/popups/toast'
import { useRef, useState } from 'react'
import { attributeProblem } from './attribute-problem'

type Sent<Value> = { readonly value: Value; readonly problem: Promise<string | undefined> }

/**
 * What the writer entered in a field and is not stored yet. It is dropped once it is stored, so that it
 * can never go out again over a newer value. When the save fails it stays, with the reason.
 */
export function useFieldEdit<Value>(store: (value: Value) => Promise<unknown>) {
  const [edit, setEdit] = useState<Value>()
  const [problem, setProblem] = useState<string>()
  const sent = useRef<Sent<Value>>(undefined)
  const change = (value: Value | undefined) => {
    setEdit(value)
    setProblem(undefined)
    sent.current = undefined
  }
  /** Resolves to why it failed, if it did. */
  const save = (value: Value) => {
    // Enter, the blur that follows it and a row that goes once it is stored send one request.
    if (edit !== undefined && sent.current?.value === value) return sent.current.problem
    change(value)
    const problem = store(value).then(
      () => void setEdit(current => (current === value ? undefined : current)),
      error => {
        if (sent.current?.value === value) sent.current = undefined
        const reason = attributeProblem(error)
        setProblem(reason)
        return reason
      },
    )
    sent.current = { value, problem }
    return problem
  }
  /** For a field that is about to go, and the reason with it. Resolves to whether it is stored. */
  const saveOnLeave = async (value: Value) => {
    const reason = await save(value)
    if (reason) toast.error(reason, { description: String(value) })
    return !reason
  }
  return { edit, problem, change, save, saveOnLeave }
}
