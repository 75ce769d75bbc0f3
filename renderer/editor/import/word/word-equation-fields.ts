const OPTION = /\\\*\s*(?:"[^"]*"|\w+)/g
const READING_AID = /\\o\s*(?:\\a\w)?\s*\(\s*\\s\s*\\up\s*\d*\s*\(([^()]*)\)\s*[,;]([^()]*)\)/gi
const FRACTION = /\\f\s*\(([^(),;]*)[,;]([^()]*)\)/gi
const ENCLOSED = /\\o\s*(?:\\a\w)?\s*\([○□△◇]\s*[,;]([^()]*)\)/gi
const ROOT = /\\r(?![a-z])/gi
const SWITCH = /\\[a-z]+\s*\d*/gi

/**
 * Word computes what an equation field shows, and stores only its instruction. East Asian files use them for furigana
 * and circled numbers.
 */
export const readEquation = (instruction: string) =>
  instruction
    .replace(OPTION, '')
    .replace(READING_AID, '$2($1)')
    .replace(FRACTION, '$1/$2')
    .replace(ENCLOSED, '($1)')
    .replace(ROOT, '√')
    .replace(SWITCH, '')
    .trim()
