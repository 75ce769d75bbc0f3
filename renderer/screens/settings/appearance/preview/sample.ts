/**
 * Holds the fixed texts and figures shown in the preview; chapter, character and attribute names
 * double as React keys, so keep them distinct.
 */
export const SAMPLE = {
  project: 'The Salt Crown',
  queen: 'Queen Ysolde',
  chapters: ['The Low Tide', 'A Letter Unsent'],
  rival: 'The Harlequin',
  conceptType: 'Main Character',
  characters: ['Maren', 'Tobias', 'Old Wick', 'Ilse'],
  wordCount: 2576,
  attributes: [
    ['Aliases', 'The Ferrywoman'],
    ['Hair colour', 'Copper'],
    ['Eye colour', 'Grey'],
  ],
  note: 'She already knows who rang the bell.',
} as const
