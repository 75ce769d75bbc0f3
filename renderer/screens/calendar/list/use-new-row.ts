import { bufferTyping, discardTyping } from '@pages/workspace/typing/typed-ahead'
import { useState } from 'react'

/** The id of the row that was added last. */
export function useNewRow() {
  const [newId, setNewId] = useState<number | null>(null)
  return {
    /** Call together with the mutation that adds a row. What is typed until it exists becomes its name. */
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
