/**
 * Values cross between the processes by value, as JSON. What JSON cannot hold is written as a record
 * with the single member `$`; texts that contain such records begin with a mark, so that all others
 * are read without a second look.
 */
type Marked =
  | { readonly $: 'undefined' }
  | { readonly $: 'number'; readonly value: string }
  | { readonly $: 'date'; readonly value: number | null }
  | { readonly $: 'bytes' | 'buffer'; readonly value: string }
  | { readonly $: 'record'; readonly value: Readonly<Record<string, unknown>> }

const MARK = '*'

export function encodeValue(value: unknown): string {
  const markedValue = mark(value)
  const text = JSON.stringify(markedValue)
  return markedValue === value ? text : MARK + text
}

export function decodeValue(text: string): unknown {
  return text.startsWith(MARK) ? unmark(JSON.parse(text.slice(MARK.length))) : JSON.parse(text)
}

/** The value itself when JSON can hold it, else a copy with marks. */
function mark(value: unknown): unknown {
  if (typeof value === 'string' || typeof value === 'boolean' || value === null) return value
  if (value === undefined) return { $: 'undefined' } satisfies Marked
  if (typeof value === 'number') {
    return Number.isFinite(value) ? value : ({ $: 'number', value: String(value) } satisfies Marked)
  }
  if (typeof value !== 'object') throw new Error(`A ${typeof value} cannot be sent`)
  if (Array.isArray(value)) return markItems(value)
  return markObject(value)
}

function markItems(items: readonly unknown[]): readonly unknown[] {
  let copy: unknown[] | undefined
  for (let index = 0; index < items.length; index += 1) {
    const marked = mark(items[index])
    if (marked === items[index]) continue
    copy ??= [...items]
    copy[index] = marked
  }
  return copy ?? items
}

function markObject(value: object): unknown {
  if (value instanceof Date) {
    const time = value.getTime()
    return { $: 'date', value: Number.isNaN(time) ? null : time } satisfies Marked
  }
  if (value instanceof Uint8Array) {
    return { $: 'bytes', value: toBase64(value) } satisfies Marked
  }
  if (value instanceof ArrayBuffer) {
    return { $: 'buffer', value: toBase64(new Uint8Array(value)) } satisfies Marked
  }
  if (value instanceof Map || value instanceof Set || ArrayBuffer.isView(value)) {
    throw new Error(`A ${value.constructor.name} cannot be sent`)
  }
  return markRecord(value as Readonly<Record<string, unknown>>)
}

function markRecord(record: Readonly<Record<string, unknown>>): unknown {
  let copy: Record<string, unknown> | undefined
  for (const key of Object.keys(record)) {
    const marked = mark(record[key])
    if (marked === record[key]) continue
    copy ??= { ...record }
    copy[key] = marked
  }
  const marked = copy ?? record
  return Object.hasOwn(record, '$') ? ({ $: 'record', value: marked } satisfies Marked) : marked
}

/** Changes what was just parsed in its place: one date beside a long text must not copy the text. */
function unmark(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value
  return Object.hasOwn(value, '$') ? unmarkValue(value as Marked) : unmarkMembers(value)
}

function unmarkMembers(holder: object): object {
  const members = holder as Record<string, unknown>
  for (const key of Object.keys(members)) {
    const unmarked = unmark(members[key])
    if (unmarked !== members[key]) members[key] = unmarked
  }
  return holder
}

function unmarkValue(marked: Marked): unknown {
  switch (marked.$) {
    case 'undefined':
      return undefined
    case 'number':
      return Number(marked.value)
    case 'date':
      return new Date(marked.value ?? Number.NaN)
    case 'bytes':
      return fromBase64(marked.value)
    case 'buffer':
      return fromBase64(marked.value).buffer
    case 'record':
      return unmarkMembers(marked.value)
  }
}

const BASE64_PIECE = 0x8000

function toBase64(bytes: Uint8Array): string {
  let text = ''
  for (let start = 0; start < bytes.length; start += BASE64_PIECE) {
    text += String.fromCharCode(...bytes.subarray(start, start + BASE64_PIECE))
  }
  return btoa(text)
}

function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0))
}
