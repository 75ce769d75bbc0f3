import { DatabaseIntegrityError, type IntegrityStage } from '../integrity'

/** An error on its way between threads; of an error itself only the text would arrive. */
export type WorkFailure = {
  readonly name: string
  readonly message: string
  readonly code?: unknown
  readonly damage?: { readonly stage: IntegrityStage; readonly messages: readonly string[] }
}

export function describeFailure(error: unknown): WorkFailure {
  if (!(error instanceof Error)) return { name: 'Error', message: String(error) }
  const { name, message } = error
  if (error instanceof DatabaseIntegrityError) {
    return { name, message, damage: { stage: error.stage, messages: error.messages } }
  }
  return { name, message, code: 'code' in error ? error.code : undefined }
}

export function failureToError({ name, message, code, damage }: WorkFailure): Error {
  if (damage) return new DatabaseIntegrityError(damage.stage, damage.messages)
  return Object.assign(new Error(message), { name, ...(code !== undefined && { code }) })
}
