/** Word computes what an equation field shows, and stores only its instruction, which may be in several runs. */
const FIELD =
  /(<w:instrText[^<>]*>\s*EQ\s(?:(?!<w:fldChar ).)*)(?=<w:fldChar w:fldCharType="end")/gis

const OPTION = /\\\*\s*(?:"[^"]*"|\w+)/g
const READING_AID = /\\o\s*(?:\\a\w)?\s*\(\s*\\s\s*\\up\s*\d*\s*\(([^()]*)\)\s*[,;]([^()]*)\)/gi
const FRACTION = /\\f\s*\(([^(),;]*)[,;]([^()]*)\)/gi
const ENCLOSED = /\\o\s*(?:\\a\w)?\s*\([○□△◇]\s*[,;]([^()]*)\)/gi
const ROOT = /\\r(?![a-z])/gi
const SWITCH = /\\[a-z]+\s*\d*/gi

/** Replaces equation fields by their text. East Asian files use them for furigana and circled numbers. */
export const showEquationFields = (xml: string) =>
  xml.replace(FIELD, field => `${field}<w:t xml:space="preserve">${readEquation(field)}</w:t>`)

const readEquation = (field: string) =>
  field
    .replace(/<[^<>]*>/g, '')
    .replace(/^\s*EQ\s+/i, '')
    .replaceAll('&quot;', '"')
    .replace(OPTION, '')
    .replace(READING_AID, '$2($1)')
    .replace(FRACTION, '$1/$2')
    .replace(ENCLOSED, '($1)')
    .replace(ROOT, '√')
    .replace(SWITCH, '')
    .trim()
