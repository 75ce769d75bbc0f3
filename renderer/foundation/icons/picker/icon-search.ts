/*
 * Makes a search function over a fixed list of icon names, using a fuzzy Fuse index. Each name
 * becomes an entry with its set and kinds as tags and one long text of its spellings, and the
 * weights rank a hit in the name above one in the tags, and that above one in the text. The query
 * is widened with synonyms before it is run.
 */
import Fuse from 'fuse.js'
import { getGameIconDefinition } from '../icon-names'
import { kindsOfIcon } from './icon-kinds'
import { withSynonyms } from './writing-terms'

type SearchEntry = {
  readonly name: string
  readonly tags: readonly string[]
  readonly searchableText: string
}

/**
 * “BookOpen” becomes “book open”.
 */
const spaced = (name: string) => name.replaceAll(/[A-Z]/g, ' $&').trim().toLowerCase()

function setTags(name: string): string[] {
  if (name.startsWith('GameIcon:')) return ['game-icons', 'game icons']
  return name.startsWith('Ph') && name.endsWith('Icon') ? ['phosphor'] : ['lucide']
}

function toEntry(name: string): SearchEntry {
  const game = getGameIconDefinition(name)
  // “PhHeartIcon” becomes “HeartIcon”. The prefix goes only if something stands between it and the
  // final “Icon”.
  const bareName = game ? name : name.replace(/^Ph(?=.+Icon$)/, '')
  const words = (game?.label ?? spaced(bareName)).toLowerCase().split(/[\s-]+/)
  const tags = [...setTags(name), ...kindsOfIcon(words)]
  const searchableText = [
    name,
    bareName,
    ...(game ? [game.label, game.slug, game.slug.replaceAll('-', ' '), ...game.tags] : []),
    name.replaceAll('-', ' '),
    spaced(name),
    spaced(bareName),
    ...tags,
  ]
  return { name, tags, searchableText: searchableText.join(' ').toLowerCase() }
}

/** Finds icons by name, by kind and by what they are for, the best first; no query finds them all. */
export function createIconSearch(names: readonly string[]): (query: string) => readonly string[] {
  // Built at the first query that is not blank and then kept, as indexing thousands of names is
  // slow.
  let index: Fuse<SearchEntry> | undefined
  return query => {
    const terms = withSynonyms(query)
    if (terms.length === 0) return names
    index ??= new Fuse(names.map(toEntry), {
      keys: [
        { name: 'name', weight: 3 },
        { name: 'tags', weight: 2 },
        { name: 'searchableText', weight: 1 },
      ],
      threshold: 0.4,
      ignoreLocation: true,
      distance: 100,
      minMatchCharLength: 1,
      useExtendedSearch: true,
    })
    // In Fuse's extended search a bar means “or” and a space means “and”: “old villain | skull”
    // finds what matches both typed words, or “skull”.
    return index.search(terms.join(' | ')).map(({ item }) => item.name)
  }
}
