/** Word's own prefixes, by the address of their namespace without its host and year. */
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

/** Maps a file's prefix for a namespace to Word's own, which the readers look for. */
export type Prefixes = ReadonlyMap<string, string>
/** For a file that has Word's own. */
export const NO_PREFIXES: Prefixes = new Map()

export function withDeclared(
  attributes: Readonly<Record<string, string>>,
  outer: Prefixes,
): Prefixes {
  let prefixes = outer
  for (const name in attributes) {
    if (!name.startsWith('xmlns')) continue
    const own = name.slice('xmlns:'.length)
    const prefix = PREFIXES[attributes[name]!.replace(HOST_OR_YEAR, '')] ?? own
    if (prefix !== (prefixes.get(own) ?? own)) prefixes = new Map([...prefixes, [own, prefix]])
  }
  return prefixes
}

export function rename(name: string, prefixes: Prefixes): string {
  const colon = name.indexOf(':')
  const own = name.slice(0, Math.max(colon, 0))
  const prefix = prefixes.get(own) ?? own
  return prefix ? `${prefix}:${name.slice(colon + 1)}` : name.slice(colon + 1)
}
