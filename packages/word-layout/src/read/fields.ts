/*
 * Parses the instruction of a page, section or page count field into items that the layout fills
 * in later. Fields whose number depends on where they stand get a marker just before them, and the
 * item carries the marker's name. An unknown switch yields a reason followed by the field without
 * its switches.
 */
import { marker } from '../markers'
import type { FieldFormat, Reason, RunFont } from '../model'
import { FIELD_CAPITALS } from '../numbers/field-format'
import { FIELD_NUMBER_FORMATS } from '../numbers/number-formats'
import type { Items, ReadContext } from './context'

type FieldContext = Pick<ReadContext, 'inHeader' | 'inNote' | 'newMarkerName'>
type Switches = { format?: FieldFormat; relative?: boolean; unsupported?: Reason }

/**
 * The `\b` keeps PAGEREF from being taken for PAGE, and the `s` flag lets the switches run over
 * line breaks.
 */
const PAGE_FIELD = /^\s*(PAGEREF|NUMPAGES|SECTIONPAGES|PAGE|SECTION)\b(.*)$/is

/**
 * The items of a field whose text the layout decides. Nothing for any other field, dates and times
 * among them: there the result stored in the document stands.
 */
export function readField(
  instruction: string,
  font: RunFont,
  context: FieldContext,
): Items | undefined {
  const [, written, rest = ''] = PAGE_FIELD.exec(instruction) ?? []
  const name = written?.toUpperCase()
  if (!name) return undefined
  if (name === 'PAGEREF') return readPageReference(rest, font, context)
  const isCount = name.endsWith('PAGES')
  // In a header only the counts and page references go on from here.
  if (!isCount && context.inHeader) return undefined
  const { format, unsupported } = readSwitches(rest)
  // The second call gets the bare name, so it finds no switches and can't recurse again.
  if (unsupported) return [unsupported, ...(readField(name, font, context) ?? [])]
  if (isCount)
    return [
      { type: 'pageCount', scope: name === 'NUMPAGES' ? 'document' : 'section', font, format },
    ]
  if (name === 'SECTION' && !context.inNote) return [{ type: 'sectionNumber', font, format }]
  const field = context.newMarkerName('field')
  return [
    marker(field),
    { type: name === 'PAGE' ? 'pageNumber' : 'sectionNumber', field, font, format },
  ]
}

function readPageReference(rest: string, font: RunFont, context: FieldContext): Items | undefined {
  // The backreference asks for the same quote at the end, or none: `"intro" \h` gives the bookmark
  // `intro` and leaves ` \h` as switches.
  const [, , bookmark, switches = ''] = /^\s*("?)([^\s"\\]+)\1(.*)$/s.exec(rest) ?? []
  if (!bookmark) return undefined
  const { format, relative, unsupported } = readSwitches(switches)
  if (unsupported) return [unsupported, { type: 'pageReference', bookmark, font }]
  const item = { type: 'pageReference', bookmark, font, format } as const
  // A number format overrules the relative switch, so such a reference needs no marker.
  if (!relative || format?.number) return [item]
  if (context.inHeader) return undefined
  if (context.inNote) return [{ ...item, inNote: true }]
  const field = context.newMarkerName('field')
  return [marker(field), { ...item, relative: field }]
}

function readSwitches(text: string): Switches {
  const switches: Switches = {}
  // The first alternative takes `\* Name`, the second a single character such as `\h`. Testing
  // `flag` below keeps `\* p` from being read as `\p`. The number format keeps its case as
  // written, since `roman` and `ROMAN` differ in Word.
  for (const [, general, flag] of text.matchAll(/\\\*\s*"?(\w+)|\\(.)/g)) {
    const name = (general ?? flag ?? '').toLowerCase()
    if (flag && name === 'p') switches.relative = true
    else if (FIELD_NUMBER_FORMATS.has(name))
      switches.format = { ...switches.format, number: general }
    else if (FIELD_CAPITALS.has(name)) switches.format = { ...switches.format, capitals: name }
    else if (!['h', 'mergeformat', 'charformat'].includes(name)) {
      switches.unsupported = 'a page field with a switch not yet followed'
    }
  }
  return switches
}
