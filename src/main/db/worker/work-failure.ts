import { DatabaseIntegrityError, type IntegrityStage } from '../integrity'

/** An error on its way between threads; of an error itself only the text would arrive. */
export type WorkFailure = {
  readonly name: string
  readonly message: string
  /** What Node says of a file that the system refused. */
  readonly facts?: Readonly<Record<string, unknown>>
  readonly damage?: { readonly stage: IntegrityStage; readonly messages: readonly string[] }
}

export function describeFailure(error: unknown): WorkFailure {
  if (!(error instanceof Error)) return { name: 'Error', message: String(error) }
  const { name, message } = error
  if (error instanceof DatabaseIntegrityError) {
    return { name, message, damage: { stage: error.stage, messages: error.messages } }
  }
  const { code, syscall, path } = error as NodeJS.ErrnoException
  const facts = Object.entries({ code, syscall, path }).filter(([, fact]) => fact !== undefined)
  return { name, message, facts: Object.fromEntries(facts) }
}

export function failureToError({ name, message, facts, damage }: WorkFailure): Error {
  if (damage) return new DatabaseIntegrityError(damage.stage, damage.messages)
  return Object.assign(new Error(message), { name, ...facts })
}
