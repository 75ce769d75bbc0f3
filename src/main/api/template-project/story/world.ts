/** Who and what the sample story is about. Names in square brackets become mentions. */

type Type = {
  /**
   * Parents and concepts refer to a type by this exact string, so a rename must be repeated there;
   * the compiler sees plain strings and does not notice a mismatch.
   */
  readonly name: string
  /**
   * Absent for a top-level type, otherwise the name of an entry further up the list: God and
   * Herald name Character, which comes first.
   */
  readonly parent?: string
  readonly description: string
  readonly icon: string
  readonly color: string
  /**
   * Counts from 1 among types with the same parent, not over the whole list: Character, Locations,
   * Relics and Events take 1 to 4, God and Herald take 1 and 2 under Character.
   */
  readonly position: number
}

/** Parents before their children. */
export const types: readonly Type[] = [
  {
    name: 'Character',
    description: 'A template type for organising every character of the story.',
    icon: 'CircleUserRound',
    color: '#5C6A58',
    position: 1,
  },
  {
    name: 'God',
    parent: 'Character',
    description: 'A template subtype under Character.',
    icon: 'ShieldUser',
    color: '#E98506',
    position: 1,
  },
  {
    name: 'Herald',
    parent: 'Character',
    description: 'A template subtype under Character.',
    icon: 'ScrollText',
    color: '#E68CAD',
    position: 2,
  },
  {
    name: 'Locations',
    description: 'A template type for organising the locations of the story.',
    icon: 'Map',
    color: '#CFE68A',
    position: 2,
  },
  {
    name: 'Relics',
    description: 'A template type for organising the relics of the story.',
    icon: 'Amphora',
    color: '#BC7307',
    position: 3,
  },
  {
    name: 'Events',
    description: 'A template type for organising the events of the story.',
    icon: 'CalendarClock',
    color: '#B08CE6',
    position: 4,
  },
]

/** Ends every concept's text: what such a page is for, and something for its references to show. */
export const conceptPageText =
  'A page like this holds what you know: lore, traits, notes and links. It refers to [Scene 01] and to [God 02], so that backlinks and references have something to show.'

type Concept = {
  /**
   * The key by which relationships and bracketed mentions find the concept, so it must be unique
   * and spelt alike everywhere. conceptPageText mentions God 02, for instance; without that
   * concept in the cast, building the mention throws.
   */
  readonly name: string
  /**
   * Name of an entry in types, and the most specific one: God 01 names God, not its parent
   * Character.
   */
  readonly type: string
  /**
   * Restarts at 1 for each type: God 02 and Character 02 both have 2, Herald 01 has 1.
   */
  readonly position: number
  readonly color: string
  /**
   * Follows the type: concepts of Character and its subtypes are companions; locations, relics and
   * events are references.
   */
  readonly role: 'Travelling companion' | 'Worldbuilding reference'
  /**
   * None of these texts holds square brackets; the mentions come from conceptPageText, which is
   * put at the end.
   */
  readonly text: string
  readonly date: {
    readonly key: string
    /**
     * Some texts repeat the year in words, as God 01 does with 1200, so change both together.
     */
    readonly year: number
    /**
     * Counts from 1. The values go up to 12, so a calendar that takes these dates needs twelve
     * months.
     */
    readonly month: number
    /**
     * No day is beyond 28, so the dates fit even the shortest Gregorian month. Relics 02 counts on
     * a last month of 31 days: its text says three days before the end of 1448, and 28 plus three
     * is 31.
     */
    readonly day: number
  }
}

export const concepts: readonly Concept[] = [
  {
    name: 'God 01',
    type: 'God',
    position: 1,
    color: '#E6C97A',
    role: 'Travelling companion',
    text: 'God 01 is sample material for a god: the keeper of the lamps on the winter road, awake since the year 1200 and still no good at small talk.',
    date: { key: 'Awakened', year: 1200, month: 1, day: 3 },
  },
  {
    name: 'God 02',
    type: 'God',
    position: 2,
    color: '#7AA7E6',
    role: 'Travelling companion',
    text: 'God 02 is sample material for a god: the river, more or less, and whoever it is that looks up at you out of it. Asks everybody for a toll and forgets to collect it.',
    date: { key: 'Awakened', year: 1300, month: 7, day: 18 },
  },
  {
    name: 'Herald 01',
    type: 'Herald',
    position: 1,
    color: '#E68CAD',
    role: 'Travelling companion',
    text: 'Herald 01 is sample material for a herald: the voice that called out every guest at every door in the country, until there was nothing left to call.',
    date: { key: 'Born', year: 1418, month: 3, day: 21 },
  },
  {
    name: 'Character 01',
    type: 'Character',
    position: 1,
    color: '#8FD98F',
    role: 'Travelling companion',
    text: 'Character 01 is sample material for a character: the ferryman, who has crossed the river eleven thousand times and has never been anywhere.',
    date: { key: 'Born', year: 1427, month: 6, day: 9 },
  },
  {
    name: 'Character 02',
    type: 'Character',
    position: 2,
    color: '#B08CE6',
    role: 'Travelling companion',
    text: 'Character 02 is sample material for a character: a girl with a pen in her sleeve and an opinion on most things. She is waiting for something that is worth the ink.',
    date: { key: 'Born', year: 1434, month: 11, day: 14 },
  },
  {
    name: 'Locations 01',
    type: 'Locations',
    position: 1,
    color: '#75806B',
    role: 'Worldbuilding reference',
    text: 'Locations 01 is sample material for your locations: the house on the pass, with an empty bell tower, four lamps, and more rooms than guests.',
    date: { key: 'Founded', year: 1372, month: 4, day: 5 },
  },
  {
    name: 'Locations 02',
    type: 'Locations',
    position: 2,
    color: '#4A8A9A',
    role: 'Worldbuilding reference',
    text: 'Locations 02 is sample material for your locations: the city on the river, where the street signs went blank and nobody has been late since.',
    date: { key: 'Founded', year: 1401, month: 9, day: 23 },
  },
  {
    name: 'Relics 01',
    type: 'Relics',
    position: 1,
    color: '#C88F08',
    role: 'Worldbuilding reference',
    text: 'Relics 01 is sample material for your relics: a bronze bell without a tongue. It used to ring before every name, and fell silent when there were none.',
    date: { key: 'Forged', year: 1440, month: 2, day: 12 },
  },
  {
    name: 'Relics 02',
    type: 'Relics',
    position: 2,
    color: '#E68C95',
    role: 'Worldbuilding reference',
    text: 'Relics 02 is sample material for your relics: a pen, finished three days before the end of the year 1448, that has never written a word. Whoever holds it feels watched, in a friendly way.',
    date: { key: 'Forged', year: 1448, month: 12, day: 28 },
  },
  {
    name: 'Events 01',
    type: 'Events',
    position: 1,
    color: '#9B8CE6',
    role: 'Worldbuilding reference',
    text: 'Events 01 is sample material for your events: the spring morning when every name in the country went out like a candle, and only the numbers were left.',
    date: { key: 'Occurred', year: 1450, month: 5, day: 1 },
  },
]

type RelationshipType = {
  readonly name: string
  readonly description: string
  readonly icon: string
  readonly color: string
  /**
   * Read from the source's side: in God 01, Habitation, Locations 01, the god lives in the house.
   * Left out together with target_label where both sides are equal, as in Companion.
   */
  readonly source_label?: string
  /**
   * Read from the target's side: Locations 01 has God 01 and Herald 01 as its inhabitants.
   */
  readonly target_label?: string
}

/**
 * The middle item of each entry in relationships is one of these names, so a rename has to be
 * carried over there.
 */
export const relationshipTypes: readonly RelationshipType[] = [
  {
    name: 'Habitation',
    description: 'Habitation is a template relationship type: it says who lives where.',
    icon: 'Landmark',
    color: '#E68CAD',
    source_label: 'Lives in',
    target_label: 'Inhabitants',
  },
  {
    name: 'Companion',
    description: 'Companion is a template relationship type: it says who travels together.',
    icon: 'HeartHandshake',
    color: '#7AA7E6',
  },
  {
    name: 'Ownership',
    description: 'Ownership is a template relationship type: it says what belongs to whom.',
    icon: 'HandHelping',
    color: '#C88F08',
    source_label: 'Owns',
    target_label: 'Owner(s)',
  },
]

/**
 * Has no square brackets, so templateDocument turns it into a single text node and looks up nobody
 * in the cast.
 */
export const relationshipText = 'This relationship was copied from the template as structure only.'

/** Source, type and target. */
export const relationships = [
  ['God 01', 'Habitation', 'Locations 01'],
  ['God 02', 'Habitation', 'Locations 02'],
  ['Herald 01', 'Habitation', 'Locations 01'],
  ['Character 01', 'Habitation', 'Locations 02'],
  ['God 01', 'Companion', 'Herald 01'],
  ['Character 01', 'Companion', 'Character 02'],
  ['Herald 01', 'Ownership', 'Relics 01'],
  ['Character 02', 'Ownership', 'Relics 02'],
] as const
