import {
  type StoredFieldOptions,
  useStoredField,
} from '@pages/foundation/kit/fields/use-stored-field'
import { useState } from 'react'
import { attributeProblem } from './attribute-problem'

type Options = Pick<StoredFieldOptions<string>, 'value' | 'read'> & {
  readonly store: (value: string) => Promise<unknown>
}

/** A stored field whose row says why a text was not stored. */
export function useAttributeField({ store, ...options }: Options) {
  const [problem, setProblem] = useState<string>()
  const field = useStoredField({
    ...options,
    store: value =>
      store(value).catch(error => {
        setProblem(attributeProblem(error))
        return false
      }),
  })
  return { field, problem: field['aria-invalid'] && problem }
}
