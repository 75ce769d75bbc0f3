import { foldName } from '@shared/search/fold-name'
import { compareNames } from '@shared/utils/by-name'
import { useQuery } from '@tanstack/react-query'
import { conceptKeys } from '../concepts/concept-keys'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'

export type ConceptLinkCandidate = Awaited<
  ReturnType<WindowApi['getConceptLinkCandidates']>
>[number]

type MatchKind = 'exact' | 'prefix' | 'wordExact' | 'wordPrefix'

export type ConceptLinkMatch = ConceptLinkCandidate & { readonly matchKind: MatchKind }

type Entry = {
  readonly key: string
  readonly letters: readonly string[]
  readonly isWhole: boolean
  readonly row: ConceptLinkCandidate
}

const MIN_QUERY_LENGTH = 2

/** The names and aliases of a project, and each word of them, sorted for search by prefix. */
export class ConceptLinkLookup {
  readonly maxCandidateLength: number
  private readonly entries: readonly Entry[]
  private readonly concepts: ReadonlyMap<number, ConceptLinkCandidate>
  private readonly aliases = new Map<number, string[]>()

  constructor(rows: readonly ConceptLinkCandidate[]) {
    this.concepts = new Map(rows.map(row => [row.conceptId, row]))
    for (const { conceptId, source, value } of rows) {
      if (source === 'alias')
        this.aliases.set(conceptId, [...(this.aliases.get(conceptId) ?? []), value])
    }
    this.entries = rows.flatMap(entriesOf).sort((a, b) => +(a.key > b.key) - +(a.key < b.key))
    this.maxCandidateLength = this.entries.reduce((max, { key }) => Math.max(max, key.length), 0)
  }

  /** Undefined for a concept that is not live. */
  conceptOf = (id: number) => this.concepts.get(id)

  /** What it is called besides its name. */
  aliasesOf = (id: number) => this.aliases.get(id)

  /** The best match of each concept, best first. */
  findMatches(text: string, limit = 5): ConceptLinkMatch[] {
    const typed = foldName(text)
    if (typed.length < MIN_QUERY_LENGTH) return []
    const letters = lettersOf(text)
    const best = new Map<number, { readonly entry: Entry; readonly score: number }>()
    for (let at = this.firstFrom(typed); this.entries[at]?.key.startsWith(typed); at += 1) {
      const entry = this.entries[at]!
      const different = letters.filter((letter, at) => letter !== entry.letters[at])
      // "Elise" may be Élise, but "Anną" is a case of Anna, and Hưng is not Hùng
      if (different.some(isAccented)) continue
      const score = scoreOf(entry, typed) + Math.sign(different.length)
      const known = best.get(entry.row.conceptId)
      if (!known || score < known.score) best.set(entry.row.conceptId, { entry, score })
    }
    return [...best.values()]
      .sort(
        (a, b) =>
          a.score - b.score || compareNames(a.entry.row.conceptName, b.entry.row.conceptName),
      )
      .slice(0, limit)
      .map(({ entry }) => ({ ...entry.row, matchKind: kindOf(entry, typed) }))
  }

  /** The names that hold this one, as the Brook Inn holds Brook. */
  namesAround(name: string): string[] {
    const inner = foldName(name)
    return this.entries
      .filter(({ key, isWhole }) => isWhole && key.length > inner.length && key.includes(inner))
      .map(({ row }) => row.value)
  }

  private firstFrom(typed: string): number {
    let [low, high] = [0, this.entries.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (this.entries[middle]!.key < typed) low = middle + 1
      else high = middle
    }
    return low
  }
}

const LETTER = /.[\u0300-\u036f]*/gsu

/** Each with its accents, and in the place that it has in the folded name: "œ" stands there for two. */
function lettersOf(name: string): readonly string[] {
  const letters = name.toLowerCase().normalize('NFD').match(LETTER) ?? []
  return letters.flatMap(letter => Array.from(foldName(letter), () => letter))
}
const isAccented = (letter: string) => /[\u0300-\u036f]/.test(letter)

const SMALL_WORD = /^\p{Ll}+$/u

/** Beside the capitals of a name, small words such as "of" and "van" name nobody. */
function entriesOf(row: ConceptLinkCandidate): Entry[] {
  const value = foldName(row.value)
  const words = row.value.split(/\s+/)
  const telling = words.filter(word => !SMALL_WORD.test(word))
  const parts = telling.length > 0 ? telling : words
  const names = new Map([...parts, row.value].map(name => [foldName(name), name]))
  names.delete('')
  return [...names].map(([key, name]) => ({
    key,
    letters: lettersOf(name),
    isWhole: key === value,
    row,
  }))
}

function kindOf({ key, isWhole }: Entry, typed: string): MatchKind {
  if (isWhole) return key === typed ? 'exact' : 'prefix'
  return key === typed ? 'wordExact' : 'wordPrefix'
}

/** Lower is better. */
function scoreOf(entry: Entry, typed: string): number {
  const prefix = entry.key[typed.length] === ' ' ? 2 : 5
  const score = { exact: 0, prefix, wordExact: 4, wordPrefix: 6 }[kindOf(entry, typed)]
  return entry.row.source === 'alias' ? score + 1 : score
}

const lookups = new WeakMap<readonly ConceptLinkCandidate[], ConceptLinkLookup>()

/** Built once for each version of the list, however many editors ask. */
function toLookup(rows: readonly ConceptLinkCandidate[]) {
  const lookup = lookups.get(rows) ?? new ConceptLinkLookup(rows)
  lookups.set(rows, lookup)
  return lookup
}

/** Undefined until the names have been read. */
export const useConceptLinkLookup = (projectId: Id, enabled = true) =>
  useQuery({
    queryKey: conceptKeys.conceptLinkCandidates(projectId),
    queryFn: () => window.api.getConceptLinkCandidates(projectId!),
    enabled: enabled && projectId !== null,
    staleTime: Number.POSITIVE_INFINITY,
    select: toLookup,
  }).data

const unknown = () => undefined

/** Returns what a concept is called besides its name, for lists that are searched. */
export const useAliases = (projectId: Id): ConceptLinkLookup['aliasesOf'] =>
  useConceptLinkLookup(projectId)?.aliasesOf ?? unknown
