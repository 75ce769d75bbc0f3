import type { FieldFormat } from '../model'
import { FIELD_NUMBER_FORMATS } from './number-formats'

const toUpper = (text: string) => text.toUpperCase()

/** By the name of a field's `\*` switch in lower case. */
export const FIELD_CAPITALS: ReadonlyMap<string, (text: string) => string> = new Map(
  Object.entries({
    upper: toUpper,
    lower: (text: string) => text.toLowerCase(),
    firstcap: (text: string) => text.replace(/\p{L}/u, toUpper),
    caps: (text: string) => text.replace(/(?<!\p{L})\p{L}/gu, toUpper),
  }),
)

/** What a field shows for a number. `text` stands unless the field names a number format. */
export function writeFieldResult(
  format: FieldFormat | undefined,
  number: number,
  text = String(number),
) {
  const name = format?.number ?? ''
  const numberFormat = FIELD_NUMBER_FORMATS.get(name.toLowerCase())
  const written = numberFormat?.write(number) ?? text
  const cased = numberFormat?.takesCase && /^[A-Z]/.test(name) ? toUpper(written) : written
  return FIELD_CAPITALS.get(format?.capitals ?? '')?.(cased) ?? cased
}
