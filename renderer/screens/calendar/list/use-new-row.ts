import { bufferTyping, discardTyping } from '@pages/workspace/typing/typed-ahead'
import { useState } from 'react'

/** Tells which row was added last. */
export function useNewRow() {
  const [newId, setNewId] = useState<number | null>(null)
  return {
    /** Goes along with the mutation that adds one. What is typed until it is there is its name. */
    begin: () => {
      bufferTyping()
      return {
        onSuccess: ({ id }: { readonly id: number }) => setNewId(id),
        onError: () => discardTyping(),
      }
    },
    isNew: (id: number) => id === newId,
  }
}
