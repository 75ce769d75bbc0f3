/**
 * Values cross between the processes by value, as JSON. What JSON cannot hold is written as a record
 * with the single member `$`; texts that contain such records begin with a mark, so that all others
 * are read without a second look. Bytes are not part of the text: they follow it, as they are.
 */
type Marked =
  | { readonly $: 'undefined' }
  | { readonly $: 'number'; readonly value: string }
  | { readonly $: 'date'; readonly value: number | null }
  | { readonly $: 'bytes' | 'buffer'; readonly start: number; readonly end: number }
  | { readonly $: 'record'; readonly value: Readonly<Record<string, unknown>> }

/** The binary values of a message, one after the other. */
export class Attachments {
  readonly parts: Uint8Array<ArrayBuffer>[] = []
  size = 0

  add(part: Uint8Array): { readonly start: number; readonly end: number } {
    const start = this.size
    this.size += part.length
    this.parts.push(part as Uint8Array<ArrayBuffer>)
    return { start, end: this.size }
  }
}

const MARK = '*'
/** JSON has none outside its texts, and none that is not escaped inside them. */
const LINE_END = 10

const TOO_LARGE = 'This is too large to be handled in one piece.'
/** Beyond this a page may run out of memory, which ends it without a word. */
const MOST_BYTES = 2 ** 30

/** Without `attachments`, a value that holds bytes is refused. */
export function encodeValue(value: unknown, attachments?: Attachments): string {
  const markedValue = mark(value, attachments)
  if (attachments && attachments.size > MOST_BYTES) throw new Error(TOO_LARGE)
  const text = toJson(markedValue)
  return markedValue === value ? text : MARK + text
}

export const decodeValue = (text: string): unknown => decode(text, NO_BYTES)

/** A text with its attachments, as it travels by way of the loopback server. */
export const messageParts = (text: string, { parts }: Attachments) => [text, '\n', ...parts]

export function decodeMessage(message: Uint8Array): unknown {
  const end = message.indexOf(LINE_END)
  return decode(new TextDecoder().decode(message.subarray(0, end)), message.subarray(end + 1))
}

const NO_BYTES = new Uint8Array()

const decode = (text: string, bytes: Uint8Array) =>
  text.startsWith(MARK) ? unmark(JSON.parse(text.slice(MARK.length)), bytes) : JSON.parse(text)

function toJson(value: unknown): string {
  try {
    return JSON.stringify(value)
  } catch (error) {
    // no text can be longer than half a gigabyte
    throw error instanceof RangeError ? new Error(TOO_LARGE) : error
  }
}

/** The value itself when JSON can hold it, else a copy with marks. */
function mark(value: unknown, attachments?: Attachments): unknown {
  if (typeof value === 'string' || typeof value === 'boolean' || value === null) return value
  if (value === undefined) return { $: 'undefined' } satisfies Marked
  if (typeof value === 'number') {
    return Number.isFinite(value) ? value : ({ $: 'number', value: String(value) } satisfies Marked)
  }
  if (typeof value !== 'object') throw new Error(`A ${typeof value} cannot be sent`)
  if (Array.isArray(value)) return markItems(value, attachments)
  return markObject(value, attachments)
}

function markItems(items: readonly unknown[], attachments?: Attachments): readonly unknown[] {
  let copy: unknown[] | undefined
  for (let index = 0; index < items.length; index += 1) {
    const marked = mark(items[index], attachments)
    if (marked === items[index]) continue
    copy ??= [...items]
    copy[index] = marked
  }
  return copy ?? items
}

function markObject(value: object, attachments?: Attachments): unknown {
  if (value instanceof Date) {
    const time = value.getTime()
    return { $: 'date', value: Number.isNaN(time) ? null : time } satisfies Marked
  }
  if (value instanceof Uint8Array && attachments) {
    return { $: 'bytes', ...attachments.add(value) } satisfies Marked
  }
  if (value instanceof ArrayBuffer && attachments) {
    return { $: 'buffer', ...attachments.add(new Uint8Array(value)) } satisfies Marked
  }
  if (
    value instanceof ArrayBuffer ||
    value instanceof Map ||
    value instanceof Set ||
    ArrayBuffer.isView(value)
  ) {
    throw new Error(`A ${value.constructor.name} cannot be sent`)
  }
  return markRecord(value as Readonly<Record<string, unknown>>, attachments)
}

function markRecord(record: Readonly<Record<string, unknown>>, attachments?: Attachments): unknown {
  let copy: Record<string, unknown> | undefined
  for (const key of Object.keys(record)) {
    const marked = mark(record[key], attachments)
    if (marked === record[key]) continue
    copy ??= { ...record }
    copy[key] = marked
  }
  const marked = copy ?? record
  return Object.hasOwn(record, '$') ? ({ $: 'record', value: marked } satisfies Marked) : marked
}

/** Changes what was just parsed in its place: one date beside a long text must not copy the text. */
function unmark(value: unknown, bytes: Uint8Array): unknown {
  if (typeof value !== 'object' || value === null) return value
  return Object.hasOwn(value, '$')
    ? unmarkValue(value as Marked, bytes)
    : unmarkMembers(value, bytes)
}

function unmarkMembers(holder: object, bytes: Uint8Array): object {
  const members = holder as Record<string, unknown>
  for (const key of Object.keys(members)) {
    const unmarked = unmark(members[key], bytes)
    if (unmarked !== members[key]) members[key] = unmarked
  }
  return holder
}

function unmarkValue(marked: Marked, bytes: Uint8Array): unknown {
  switch (marked.$) {
    case 'undefined':
      return undefined
    case 'number':
      return Number(marked.value)
    case 'date':
      return new Date(marked.value ?? Number.NaN)
    case 'bytes':
      return bytes.subarray(marked.start, marked.end)
    case 'buffer':
      return new Uint8Array(bytes.subarray(marked.start, marked.end)).buffer
    case 'record':
      return unmarkMembers(marked.value, bytes)
  }
}
