/** YAML front matter, between lines of "---". A file may also begin with a scene break, which looks the same. */
const FRONT_MATTER = /^---[ \t]*\n((?=.*\S)(?:.*\n)+?)(?:---|\.\.\.)[ \t]*(?:\n|$)/
const ENTRIES =
  /^[\p{L}\p{N}](?:[\p{L}\p{N} _-]{0,40}[\p{L}\p{N}])?:(?:[ \t].*)?\n(?:(?:[ \t]+|- ).*\n|\n)*|^#.*\n\n*/gmu

const QUOTED = /^(["'])(.*)\1$/s
const NEXT_ITEM = /(?:^|\n)\s*- +/
/** Entries below an entry, such as "rooms: 4". */
const FURTHER_ENTRIES = /^(?:\s*[^\s:][^:\n]*:[ \t].*(?:\n|$)){2,}$/
/** In a list on one line, a quoted item may hold commas. */
const ITEM = /\s*("(?:\\.|[^"])*"|'(?:''|[^'])*'|[^,]*)\s*(?:,|$)/gs

export type FrontMatter = {
  readonly title?: string
  /** Other names of what the file is about. */
  readonly aliases: readonly string[]
  readonly tags: readonly string[]
  /** All else that the writer noted there, in lines such as "age: 41". */
  readonly facts: readonly string[]
}

export const noFrontMatter: FrontMatter = { aliases: [], tags: [], facts: [] }

/** Splits a Markdown file into its front matter and its text. */
export function takeFrontMatter(source: string): FrontMatter & { readonly text: string } {
  const [frontMatter = '', lines = ''] = FRONT_MATTER.exec(source) ?? []
  const entries = lines.match(ENTRIES) ?? []
  if (entries.length === 0 || entries.join('') !== lines) return { ...noFrontMatter, text: source }
  const told = entries.map(readEntry)
  const valuesOf = (keys: RegExp) => told.filter(({ key }) => keys.test(key)).flatMap(listOf)
  const facts = told.filter(
    entry => listOf(entry).length > 0 && !/^(title|alias(es)?|tags?)$/i.test(entry.key),
  )
  return {
    title: valuesOf(/^title$/i).join(', ') || undefined,
    aliases: valuesOf(/^alias(es)?$/i),
    tags: valuesOf(/^tags?$/i).map(tag => tag.replace(/^#/, '')),
    facts: facts.map(entry => (entry.key && `${entry.key}: `) + listOf(entry).join(', ')),
    text: source.slice(frontMatter.length),
  }
}

type Entry = { readonly key: string; readonly value: string }

function readEntry(entry: string): Entry {
  if (entry.startsWith('#')) return { key: '', value: entry.replace(/^#+/, '').trim() }
  const colon = entry.indexOf(':')
  const value = entry.slice(colon + 1).trim()
  return { key: entry.slice(0, colon), value: value.replace(/^[|>][+-]?\s*/, '') }
}

/** A value that is no list is its only item. */
function listOf({ key, value }: Entry): string[] {
  const isInLine = /^\[(?!\[).*\]$/s.test(value) || /^(alias(es)?|tags?)$/i.test(key)
  const items = NEXT_ITEM.test(value)
    ? value.split(NEXT_ITEM)
    : FURTHER_ENTRIES.test(value)
      ? value.split('\n')
      : isInLine
        ? Array.from(value.replace(/^\[(?!\[)(.*)\]$/s, '$1').matchAll(ITEM), ([, item]) => item!)
        : [value]
  return items.map(item => unquoted(item.trim()).replace(/\s+/g, ' ')).filter(Boolean)
}

const unquoted = (value: string) =>
  value.replace(QUOTED, (_, sign, words: string) =>
    sign === "'" ? words.replaceAll("''", "'") : words.replace(/\\(["\\])/g, '$1'),
  )
