/** Names in square brackets become mentions. The first note is pinned to the project. */
export const notes = [
  {
    title: 'Template orientation',
    text: 'Project notes hold ideas that belong to no single scene yet; the story itself begins in [Scene 01].',
  },
  {
    title: 'Research questions',
    text: 'A pinned research note can collect open questions, such as what the lamps on the pass burn: link the question to [God 01], who ought to know.',
  },
  {
    text: 'Use labels and notes together to mark ideas for the revision, and to find them again when it comes.',
  },
  {
    text: 'An example of a worldbuilding idea for later: in the years without names, people sign their letters with a drawing.',
  },
  {
    text: 'Keep decisions about dictionary, phrases and style in one place while you draft: the river is brown, or green, but never blue.',
  },
] as const

/**
 * Apart from scopes, the fields are spread straight into the row of the label, so a new field here
 * needs a column of the same name.
 */
type Label = {
  readonly name: string
  readonly color: string
  readonly position: number
  /**
   * Each scope becomes a row of its own. Leaving the list out stores none, which is different from
   * 'unscoped', a scope that is stored like the others.
   */
  readonly scopes?: readonly ('kanban' | 'note' | 'image' | 'segment' | 'concept' | 'unscoped')[]
}

/**
 * Order on screen is a matter of position, not of place in this list: 'Environments' stands first
 * but has position 8. The names are also the keys of the board below, so a renamed label must be
 * renamed there too. The three labels with cards all have the 'kanban' scope.
 */
export const labels: readonly Label[] = [
  { name: 'Environments', color: '#75806b', position: 8 },
  { name: 'Character', color: '#806b80', position: 0 },
  { name: 'City', color: '#606267', position: 1 },
  { name: 'Items', color: '#4a8a9a', position: 2 },
  {
    name: 'Consideration',
    color: '#237b1c',
    position: 3,
    scopes: ['kanban', 'note', 'image', 'segment', 'concept'],
  },
  { name: 'For separate project', color: '#9B8CE6', position: 4, scopes: ['kanban'] },
  { name: 'Features', color: '#6b7280', position: 5, scopes: ['kanban'] },
  { name: 'New column', color: '#6b7280', position: 7, scopes: ['kanban'] },
  { name: 'Writing improvement', color: '#E68C95', position: 9, scopes: ['unscoped'] },
]

/** The cards of each column of the board: scenes and concepts by name, notes by their place above. */
export const board: Readonly<Record<string, readonly (string | number)[]>> = {
  Consideration: [1, 'Scene 03', 'Herald 01'],
  'For separate project': [3, 'Relics 02'],
  Features: [0, 2, 4],
}

/**
 * Built from the name, so 'New column' is described as “new column” and a renamed label needs no
 * second change.
 */
export const labelText = (name: string) =>
  `A template label for items marked “${name.toLowerCase()}”.`
