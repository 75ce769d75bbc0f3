import type { RequestContext } from '@desktop-shell'
import type { z } from 'zod'

const answer: unique symbol = Symbol('ipc.answer')

/** A handler made by `checked` or `withSender`: the only kinds that receive a page's arguments. */
export type CheckedHandler<Args extends unknown[] = never, Result = unknown> = {
  readonly [answer]: (context: RequestContext, ...args: Args) => Result
}

export type Handler = CheckedHandler | (() => unknown)

/** Requests by name. The name is the channel and, in the page, the member of `window.api`. */
export type HandlerTable = Readonly<Record<string, Handler>>

/** What a page may call for a table: the same names and arguments, every answer a promise. */
export type PageApi<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends CheckedHandler<infer Args, infer Result>
    ? (...args: Args) => Promise<Awaited<Result>>
    : Table[Name] extends () => infer Result
      ? () => Promise<Awaited<Result>>
      : never
}

/** Runs a handler for a request. A plain function gets none of the page's arguments. */
export function callHandler(handler: Handler, context: RequestContext, args: unknown[]): unknown {
  if (!(answer in handler)) return handler()
  return (handler as CheckedHandler<unknown[]>)[answer](context, ...args)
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
type PageArguments<S extends Schemas> = OptionalTail<
  Inputs<S> extends unknown[] ? Inputs<S> : never
>
type CheckedArguments<S extends Schemas> = Outputs<S> extends unknown[] ? Outputs<S> : never

/** Runs an operation for a page, with something before or after it. */
type Surrounding = <Result>(context: RequestContext, run: () => Result) => Result

/**
 * A handler whose arguments are checked first, one schema each. What does not fit is refused with
 * one short sentence and never reaches the operation. Tests can call it like a page does.
 */
export function checked<const S extends Schemas, Result>(
  schemas: S,
  operation: (...args: CheckedArguments<S>) => Result,
  surrounding: Surrounding = (_, run) => run(),
): ((...args: PageArguments<S>) => Result) & CheckedHandler<PageArguments<S>, Result> {
  const handler = (...args: PageArguments<S>) => operation(...checkArguments(schemas, args))
  return Object.assign(handler, {
    [answer]: (context: RequestContext, ...args: PageArguments<S>) =>
      surrounding(context, () => handler(...args)),
  })
}

/** Like `checked`, for an operation that needs to know which page is asking. */
export function withSender<const S extends Schemas, Result>(
  schemas: S,
  operation: (context: RequestContext, ...args: CheckedArguments<S>) => Result,
): CheckedHandler<PageArguments<S>, Result> {
  return { [answer]: (context, ...args) => operation(context, ...checkArguments(schemas, args)) }
}

function checkArguments<S extends Schemas>(schemas: S, args: unknown[]) {
  return schemas.map((schema, index) => checkArgument(schema, args[index])) as CheckedArguments<S>
}

function checkArgument(schema: z.ZodType, value: unknown): unknown {
  const outcome = schema.safeParse(value)
  if (outcome.success) return outcome.data
  const issue = outcome.error.issues[0]
  const place = issue?.path.length ? ` (${issue.path.join('.')})` : ''
  throw new Error(`${issue?.message ?? 'Invalid argument'}${place}`)
}
