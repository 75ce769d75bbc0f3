/** The prefixes that the import looks for, by the address of their namespace without its host and year. */
const PREFIXES: Readonly<Partial<Record<string, string>>> = {
  'wordprocessingml/main': 'w',
  'officeDocument/relationships': 'r',
  'officeDocument/math': 'm',
  'drawingml/wordprocessingDrawing': 'wp',
  'drawingml/main': 'a',
  'drawingml/picture': 'pic',
  'drawingml/diagram': 'dgm',
  'markup-compatibility': 'mc',
  'package/relationships': '',
  'http://schemas.microsoft.com/office/word/2010/wordprocessingShape': 'wps',
  'urn:schemas-microsoft-com:vml': 'v',
  'urn:schemas-microsoft-com:office:office': 'o',
}
/** Two hosts: files in the strict format have the second. */
const HOST_OR_YEAR =
  /^http:\/\/(?:schemas\.openxmlformats\.org|purl\.oclc\.org\/ooxml)\/|\/2006(?=\/|$)/g

const TOKEN =
  /<!--.*?-->|<\?.*?\?>|<!\[CDATA\[(.*?)\]\]>|<(\/?)([^\s<>/!?]+)((?:[^<>"']|"[^"]*"|'[^']*')*)>|[^<]+/gs
const ATTRIBUTE = /([^\s=/]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g
/** The attributes of a tag that is already written as Word does. */
const ATTRIBUTES = /^((?: [^\s=/]+="[^">]*")*)\/?$/
const DECLARATION = /xmlns(?::([^\s=]+))?\s*=\s*(["'])(.*?)\2/g
/** Elements in which white space is text. Elsewhere it only lays the file out. */
const HAS_WORDS = /:(?:t|instrText|delText)$/

/** Maps the file's prefix for a namespace to the one that the import looks for. */
type Prefixes = ReadonlyMap<string, string>
const NO_PREFIXES: Prefixes = new Map()

type OpenElement = { readonly name: string; readonly prefixes: Prefixes }

/**
 * Rewrites the XML of a part the way Word writes it: with its prefixes, in double quotes and without white space
 * between tags. The import finds elements by regular expressions, which would miss those of other programs.
 */
export function canonicalXml(xml: string): string {
  const open: OpenElement[] = []
  let result = ''
  /** An element without content ends with its first tag. */
  let isTagOpen = false
  const write = (text: string) => {
    result += (isTagOpen ? '>' : '') + text
    isTagOpen = false
  }
  for (const [token, raw, slash, name, attributes = ''] of xml.matchAll(TOKEN)) {
    if (name && !slash) {
      const prefixes = withDeclared(attributes, open.at(-1)?.prefixes ?? NO_PREFIXES)
      const element = { name: rename(name, prefixes), prefixes }
      write(`<${element.name}${writeAttributes(attributes, prefixes)}`)
      open.push(element)
      isTagOpen = true
    }
    if (slash || attributes.endsWith('/')) {
      const element = open.pop()
      if (isTagOpen) result += '/>'
      else if (element) result += `</${element.name}>`
      isTagOpen = false
    } else if (raw) write(escapeWords(raw))
    else if (!token.startsWith('<') && (token.trim() || HAS_WORDS.test(open.at(-1)?.name ?? '')))
      write(token)
  }
  return result
}

const escapeWords = (words: string) => words.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

function withDeclared(attributes: string, outer: Prefixes): Prefixes {
  if (!attributes.includes('xmlns')) return outer
  const declared = Array.from(
    attributes.matchAll(DECLARATION),
    ([, prefix = '', , address = '']) =>
      [prefix, PREFIXES[address.replace(HOST_OR_YEAR, '')] ?? prefix] as const,
  )
  const prefixes = new Map([...outer, ...declared])
  return Array.from(prefixes).every(([own, prefix]) => own === prefix) ? NO_PREFIXES : prefixes
}

function rename(name: string, prefixes: Prefixes): string {
  if (prefixes === NO_PREFIXES) return name
  const [local = '', own = ''] = name.split(':').reverse()
  const prefix = prefixes.get(own) ?? own
  return prefix ? `${prefix}:${local}` : local
}

function writeAttributes(attributes: string, prefixes: Prefixes): string {
  const [, asInWord] = (prefixes === NO_PREFIXES && ATTRIBUTES.exec(attributes)) || []
  if (asInWord !== undefined) return asInWord
  // a namespace with two prefixes must be declared only once
  const written = new Map<string, string>()
  for (const [, name = '', inDouble, inSingle = ''] of attributes.matchAll(ATTRIBUTE)) {
    const value = inDouble ?? inSingle.replaceAll('"', '&quot;')
    written.set(renameAttribute(name, prefixes), value.replaceAll('>', '&gt;'))
  }
  return Array.from(written, ([name, value]) => ` ${name}="${value}"`).join('')
}

function renameAttribute(name: string, prefixes: Prefixes): string {
  if (!name.startsWith('xmlns')) return name.includes(':') ? rename(name, prefixes) : name
  const prefix = prefixes.get(name.slice('xmlns:'.length))
  return prefix ? `xmlns:${prefix}` : 'xmlns'
}
