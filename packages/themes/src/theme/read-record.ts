/** A record, or the JSON text of one. */
export function readRecord(value: unknown, message: string): Readonly<Record<string, unknown>> {
  const record: unknown = typeof value === 'string' ? JSON.parse(value) : value
  if (typeof record !== 'object' || record === null || Array.isArray(record)) {
    throw new Error(message)
  }
  return record as Readonly<Record<string, unknown>>
}
