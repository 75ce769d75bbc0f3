import { strFromU8, unzipSync } from 'fflate'
import {
  child,
  childrenNamed,
  firstElement,
  localName,
  type MaybeElement,
  type Unwrap,
  type XmlElement,
} from './xml'

/** The files of a Word package, by their paths without a leading slash. */
export type DocumentInput = { readonly parts: ReadonlyMap<string, Uint8Array> }

export type EmbeddedFont = Readonly<{
  name: string
  bold: boolean
  italic: boolean
  bytes: Uint8Array
}>

export type DocumentParts = Readonly<{
  body: XmlElement
  styles: MaybeElement
  theme: MaybeElement
  numbering: MaybeElement
  settings: MaybeElement
  webSettings: MaybeElement
  footnotes: MaybeElement
  endnotes: MaybeElement
  /** By relationship id. */
  headersAndFooters: ReadonlyMap<string, XmlElement>
  /** By store item id in upper case. */
  customXml: ReadonlyMap<string, XmlElement>
  fonts: readonly EmbeddedFont[]
}>

type Relationship = {
  readonly id: string
  readonly type: string
  /** Absent for what is not in the package, such as a web page. */
  readonly path?: string
  readonly target: string
}

/** Unpacks a Word file, leaving out its pictures: their sizes stand in the text. */
export function openWordPackage(file: Uint8Array): DocumentInput {
  const files = unzipSync(file, { filter: ({ name }) => !name.includes('/media/') })
  return { parts: new Map(Object.entries(files)) }
}

/** The fonts that a document names, so that a caller can load them before it measures. */
export function fontNamesIn({ parts }: DocumentInput): Set<string> {
  const texts = [...parts]
    .filter(([path]) => path.endsWith('.xml'))
    .map(([, bytes]) => strFromU8(bytes))
  return new Set(
    texts.flatMap(xml => [...xml.matchAll(/w:ascii="([^"]+)"/g)].map(([, name]) => name!)),
  )
}

export function gatherDocumentParts(input: DocumentInput): DocumentParts {
  const mainPath = relatedPath(input, '', 'officeDocument')
  const body = child(readPart(input, mainPath), 'w:body')
  if (!mainPath || !body) throw new Error('The Word file has no document in it')
  const related = (type: string) => readPart(input, relatedPath(input, mainPath, type))
  const stories = relationshipsOf(input, mainPath)
    .filter(({ type }) => type === 'header' || type === 'footer')
    .flatMap(({ id, path }) => entryOf(id, readPart(input, path)))
  return {
    body,
    styles: related('styles'),
    theme: related('theme'),
    numbering: related('numbering'),
    settings: related('settings'),
    webSettings: related('webSettings'),
    footnotes: related('footnotes'),
    endnotes: related('endnotes'),
    headersAndFooters: new Map(stories),
    customXml: readCustomXmlParts(input, mainPath),
    fonts: readEmbeddedFonts(input, relatedPath(input, mainPath, 'fontTable')),
  }
}

const entryOf = (key: string | undefined, element: MaybeElement) =>
  key && element ? [[key, element] as const] : []

export const folderOfPath = (path: string) => path.slice(0, path.lastIndexOf('/') + 1)

export function readPart(
  { parts }: DocumentInput,
  path: string | undefined,
  unwrap?: Unwrap,
): MaybeElement {
  const bytes = path && parts.get(path)
  return bytes ? firstElement(strFromU8(bytes), unwrap) : undefined
}

export function relationshipsOf(input: DocumentInput, path: string): Relationship[] {
  const folder = folderOfPath(path)
  const list = readPart(input, `${folder}_rels/${path.slice(folder.length)}.rels`)
  return childrenNamed(list, 'Relationship').map(
    ({ attributes: { Id = '', Type = '', Target = '', TargetMode } }) => ({
      id: Id,
      type: Type.slice(Type.lastIndexOf('/') + 1),
      path: TargetMode === 'External' ? undefined : findPart(input, folder, Target),
      target: Target,
    }),
  )
}

/** A target may be written as a web address, or as the part's name stands in the package. */
function findPart({ parts }: DocumentInput, folder: string, target: string): string {
  const steps: string[] = []
  for (const step of (target.startsWith('/') ? target : folder + target).split('/')) {
    if (step === '..') steps.pop()
    else if (step && step !== '.') steps.push(step)
  }
  const path = steps.join('/')
  return parts.has(path) ? path : decodePath(path)
}

/** Some programs write a percent sign as it is. */
function decodePath(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

export const relatedPath = (input: DocumentInput, path: string, type: string) =>
  relationshipsOf(input, path).find(each => each.type === type)?.path

/** The format gives the package's property parts fixed ids, by which content controls bind to them. */
const PROPERTY_STORE_IDS = {
  'core-properties': '{6C3C8BC8-F283-45AE-878A-BAB7291924A1}',
  'extended-properties': '{6668398D-A668-4E3E-A5EB-62B293D839F1}',
}

function readCustomXmlParts(input: DocumentInput, mainPath: string) {
  const properties = Object.entries(PROPERTY_STORE_IDS).flatMap(([type, id]) =>
    entryOf(id, readPart(input, relatedPath(input, '', type))),
  )
  const custom = relationshipsOf(input, mainPath)
    .filter(({ type }) => type === 'customXml')
    .flatMap(({ path = '' }) => {
      const item = readPart(input, relatedPath(input, path, 'customXmlProps'))
      const id = Object.entries(item?.attributes ?? {}).find(
        ([name]) => localName(name) === 'itemID',
      )
      return entryOf(id?.[1]?.toUpperCase(), readPart(input, path))
    })
  return new Map([...properties, ...custom])
}

function readEmbeddedFonts(input: DocumentInput, tablePath: string | undefined): EmbeddedFont[] {
  if (!tablePath) return []
  const files = relationshipsOf(input, tablePath)
  return childrenNamed(readPart(input, tablePath), 'w:font').flatMap(font =>
    font.children.flatMap(({ name, attributes }) => {
      const bytes = input.parts.get(files.find(({ id }) => id === attributes['r:id'])?.path ?? '')
      if (!name.startsWith('w:embed') || !bytes) return []
      return {
        name: font.attributes['w:name'] ?? '',
        bold: name.includes('Bold'),
        italic: name.includes('Italic'),
        bytes: unscramble(bytes, attributes['w:fontKey']),
      }
    }),
  )
}

/** An embedded font's first 32 bytes are XORed with its key, read backwards. */
function unscramble(font: Uint8Array, key = ''): Uint8Array {
  const mask = (key.match(/[\da-f]{2}/gi) ?? []).map(pair => Number.parseInt(pair, 16)).reverse()
  if (mask.length !== 16) return font
  return font.map((byte, index) => (index < 32 ? byte ^ mask[index % 16]! : byte))
}
