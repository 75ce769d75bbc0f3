/** What writers call things, and the words that icons of them are named with. */
const ICON_QUERY_SYNONYMS: Readonly<Record<string, readonly string[]>> = {
  character: ['user', 'person', 'profile', 'avatar', 'face', 'people'],
  protagonist: ['hero', 'user', 'person', 'star', 'crown'],
  antagonist: ['skull', 'mask', 'swords', 'dagger', 'shield-alert'],
  villain: ['skull', 'mask', 'flame', 'swords', 'alert-triangle'],
  sidekick: ['users', 'user-plus', 'handshake', 'heart'],
  dialogue: ['message-square', 'message-circle', 'quote', 'messages-square'],
  scene: ['clapperboard', 'frame', 'theater', 'layout-grid'],
  chapter: ['book-open', 'bookmark', 'library', 'notebook-pen'],
  arc: ['route', 'git-branch', 'spline', 'timeline'],
  conflict: ['swords', 'crosshair', 'zap', 'alert-octagon'],
  setting: ['map-pin', 'mountain', 'house', 'building'],
  location: ['map-pin', 'map', 'compass', 'navigation'],
  kingdom: ['crown', 'castle', 'flag', 'shield'],
  quest: ['compass', 'map', 'scroll', 'target'],
  magic: ['sparkles', 'wand', 'stars', 'moon-star'],
  mystery: ['search', 'eye', 'fingerprint', 'key-round'],
  clue: ['key-round', 'search', 'fingerprint', 'file-search'],
  timeline: ['calendar', 'clock', 'history', 'timer'],
  flashback: ['rewind', 'history', 'clock-3', 'undo-2'],
  romance: ['heart', 'heart-handshake', 'rose', 'sparkles'],
  war: ['swords', 'shield', 'bomb', 'flag'],
}

/** The query as it was typed, then what its words may stand for. */
export function withSynonyms(query: string): string[] {
  const typed = query.trim().toLowerCase()
  // createIconSearch takes the empty list as the sign to return every icon.
  if (typed === '') return []
  // The whole text is looked up as well as its words: “old villain” gives “old villain”, “old” and
  // “villain”. A single word stands here twice, which the set below evens out.
  const words = [typed, ...typed.split(/\s+/)]
  // Object.hasOwn keeps a typed word such as “constructor” from reaching what every object
  // inherits, which is no list of words.
  const synonyms = words.flatMap(word =>
    Object.hasOwn(ICON_QUERY_SYNONYMS, word) ? ICON_QUERY_SYNONYMS[word]! : [],
  )
  // The typed text stays first, since a set keeps the order of insertion. Its single words are not
  // added by themselves, and a synonym shared by two words, such as “swords” for “war conflict”,
  // is listed once.
  return [...new Set([typed, ...synonyms])]
}
