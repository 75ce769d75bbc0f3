import { useState } from 'react'

/** Tells which row was added last. It goes along with the mutation that adds one. */
export function useNewRow() {
  const [newId, setNewId] = useState<number | null>(null)
  return {
    onSuccess: ({ id }: { readonly id: number }) => setNewId(id),
    isNew: (id: number) => id === newId,
  }
}
