import type { RequestContext } from '@desktop-shell'
import type { z } from 'zod'

const senderAware: unique symbol = Symbol('ipc.senderAware')

// biome-ignore lint/suspicious/noExplicitAny: every handler names the arguments it takes
type AnyFunction = (...args: any[]) => unknown

export type SenderAwareHandler<Args extends unknown[] = never[], Result = unknown> = {
  (context: RequestContext, ...args: Args): Result
  readonly [senderAware]: true
}

/** Requests by name. The name is the channel and, in the page, the member of `window.api`. */
export type HandlerTable = Readonly<Record<string, AnyFunction>>

/** What a page may call for a table: the same names and arguments, every answer a promise. */
export type PageApi<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends SenderAwareHandler<infer Args, infer Result>
    ? (...args: Args) => Promise<Awaited<Result>>
    : Table[Name] extends (...args: infer Args) => infer Result
      ? (...args: Args) => Promise<Awaited<Result>>
      : never
}

/** Marks a handler that wants to know which page is asking: it gets the request context first. */
export function withSender<Args extends unknown[], Result>(
  handler: (context: RequestContext, ...args: Args) => Result,
): SenderAwareHandler<Args, Result> {
  return Object.assign(handler, { [senderAware]: true } as const)
}

export function isSenderAware(handler: AnyFunction): boolean {
  return senderAware in handler
}

type Schemas = readonly z.ZodType[]
type Inputs<S extends Schemas> = { -readonly [I in keyof S]: z.input<S[I]> }
type Outputs<S extends Schemas> = { -readonly [I in keyof S]: z.output<S[I]> }
/** Trailing arguments that may be absent can be left out by the caller. */
type OptionalTail<Args extends unknown[]> = Args extends [...infer Head, infer Last]
  ? undefined extends Last
    ? [...OptionalTail<Head>, Last?]
    : Args
  : Args

/**
 * A handler whose arguments are checked first, one schema each. What does not fit is refused with
 * one short sentence and never reaches the operation.
 */
export function checked<const S extends Schemas, Result>(
  schemas: S,
  operation: (...args: Outputs<S> extends unknown[] ? Outputs<S> : never) => Result,
): (...args: OptionalTail<Inputs<S> extends unknown[] ? Inputs<S> : never>) => Result {
  return (...args) => {
    const values = schemas.map((schema, index) => checkArgument(schema, (args as unknown[])[index]))
    return operation(...(values as Parameters<typeof operation>))
  }
}

function checkArgument(schema: z.ZodType, value: unknown): unknown {
  const outcome = schema.safeParse(value)
  if (outcome.success) return outcome.data
  const issue = outcome.error.issues[0]
  const place = issue?.path.length ? ` (${issue.path.join('.')})` : ''
  throw new Error(`${issue?.message ?? 'Invalid argument'}${place}`)
}
