import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { useState } from 'react'

/** The id of the row that was added last. */
export function useNewRow() {
  const [newId, setNewId] = useState<number | null>(null)
  return {
    /** What is typed until the row exists becomes its name. The mutation reports its failures itself. */
    add: <Fields>(create: (fields: Fields) => Promise<{ readonly id: number }>, fields: Fields) =>
      void typeMeanwhile(() => create(fields)).then(
        ({ id }) => setNewId(id),
        () => {},
      ),
    isNew: (id: number) => id === newId,
  }
}
