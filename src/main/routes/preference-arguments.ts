import { isRecord } from '@shared/utils/is-record'
import { z } from 'zod'

/**
 * A change of a project's preferences: the project and whatever is to be different. Each value is put
 * right when it is stored, so only the project is checked here.
 */
export const projectChangeSchema = <Change extends { readonly projectId: number }>() =>
  z.custom<Change>(
    change => isRecord(change) && Number.isInteger(change.projectId),
    'Preferences need a project',
  )
