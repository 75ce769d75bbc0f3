import { useRef, useState } from 'react'
import { attributeProblem } from './attribute-problem'

/**
 * What the writer entered in a field and is not stored yet. It is dropped once it is stored, so that it
 * can never go out again over a newer value. When the save fails it stays, with the reason.
 */
export function useFieldEdit<Value>(store: (value: Value) => Promise<unknown>) {
  const [edit, setEdit] = useState<Value>()
  const [problem, setProblem] = useState<string>()
  const sending = useRef<Value>(undefined)
  const change = (value: Value | undefined) => {
    setEdit(value)
    setProblem(undefined)
  }
  const save = async (value: Value) => {
    // Enter and the blur that follows it send one request.
    if (sending.current === value) return
    sending.current = value
    change(value)
    await store(value).then(
      () => setEdit(current => (current === value ? undefined : current)),
      error => setProblem(attributeProblem(error)),
    )
    if (sending.current === value) sending.current = undefined
  }
  return { edit, problem, change, save }
}
