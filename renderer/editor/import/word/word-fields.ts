import { escapeHtml } from '@shared/utils/escape-html'
import {
  child,
  childrenNamed,
  childValue,
  type MaybeElement,
  onOff,
  toNumber,
  type XmlElement,
} from '@word-layout/package/xml'
import { readEquation } from './word-equation-fields'

/** A field between its begin and end characters, which may lie in different paragraphs. */
export type OpenField = {
  instruction: string
  /** Whether its instruction has ended. */
  isResult: boolean
  isEnded: boolean
  /** Of a checkbox or a list to choose from. */
  readonly data: MaybeElement
}

/** Lists of captions are no contents. */
const CONTENTS = /^\s*TOC\s(?!.*\\c\s)/is
/** The place in the page that it leads to comes last. */
const LINK = /^\s*HYPERLINK\s+(?:"([^"#][^"]*)"|([^\s"\\#]\S*))(?:.*\\l\s+"([^"]+)")?/is
/** These show a part of their instruction. */
const BUTTON = /^\s*(?:MACRO|GOTO)BUTTON\s+\S+\s+(.+)$/is
const EQUATION = /^\s*EQ\s+(.+)$/is
const CHECKBOX = /^\s*FORMCHECKBOX/i

export const isFieldPart = ({ name }: XmlElement) => name === 'w:fldChar' || name === 'w:instrText'

export const contentsAround = (fields: readonly OpenField[]) =>
  fields.find(({ instruction }) => CONTENTS.test(instruction))

export const openLink = (address: string, anchor?: string) =>
  `<a href="${escapeHtml(anchor ? `${address}#${anchor}` : address)}">`

/** The opening tag of the link around these words. */
export function linkOf(fields: readonly OpenField[]): string {
  const [, quoted, address = quoted, anchor] =
    fields.map(({ instruction }) => LINK.exec(instruction)).findLast(Boolean) ?? []
  return address ? openLink(address, anchor) : ''
}

/** Follows a field, and returns what it shows without having it as text. */
export function readFieldPart(part: XmlElement, fields: OpenField[]): string {
  const type = part.attributes['w:fldCharType']
  if (type === 'begin') {
    const data = child(part, 'w:ffData')
    fields.push({ instruction: '', isResult: false, isEnded: false, data })
    return ''
  }
  const field = fields.at(-1)
  if (!field) return ''
  if (part.name === 'w:instrText') field.instruction += part.text
  else field.isResult = true
  if (type !== 'end') return ''
  field.isEnded = true
  fields.pop()
  return shownBy(field)
}

function shownBy({ instruction, data }: OpenField): string {
  const [, equation] = EQUATION.exec(instruction) ?? []
  if (equation) return readEquation(equation)
  if (CHECKBOX.test(instruction)) return isChecked(child(data, 'w:checkBox')) ? '☒' : '☐'
  const list = child(data, 'w:ddList')
  const entry = childrenNamed(list, 'w:listEntry')[toNumber(childValue(list, 'w:result')) ?? 0]
  return BUTTON.exec(instruction)?.[1]?.trim() ?? entry?.attributes['w:val'] ?? ''
}

const isChecked = (checkbox: MaybeElement) =>
  onOff(checkbox, 'w:checked') ?? onOff(checkbox, 'w:default')
