/** Works that ship with the program but are not covered by a package's licence file. */
export type Credit = {
  /**
   * Also serves as the React key in `CreditList` and as the key by which `musicCredits` merges, so
   * names must differ within a list.
   */
  readonly name: string
  /** Absent where the name tells it. */
  readonly license?: string
  /**
   * Required, because each credit is drawn as a link; `musicCredits` leaves out covers that have
   * no source address.
   */
  readonly url: string
}

/**
 * Joined with commas into one translated sentence, in this order. They are bare names because the
 * page gives the source and the licence once for all of them.
 */
export const GAME_ICON_AUTHORS = [
  'Lorc',
  'Delapouite',
  'John Colburn',
  'Felbrigg',
  'John Redman',
  'Carl Olsen',
  'Sbed',
  'PriorBlue',
  'Willdabeast',
  'Viscious Speed',
  'Lord Berandas',
  'Irongamer',
  'HeavenlyDog',
  'Lucas',
  'Faithtoken',
  'Skoll',
  'Andy Meneely',
  'Cathelineau',
  'Kier Heyl',
  'Aussiesim',
  'Sparker',
  'Zeromancer',
  'Rihlsul',
  'Quoting',
  'Guard13007',
  'DarkZaitzev',
  'SpencerDub',
  'GeneralAce135',
  'Zajkonur',
  'Catsu',
  'Starseeker',
  'Pepijn Poolman',
  'Pierre Leducq',
  'Caro Asercion',
  'SeregaCthtuf',
]

/**
 * Kept by hand, beside the package notices that come from the build. The licence is printed as
 * written after the name, as in "libvips · LGPL 2.1 or later".
 */
export const RUNTIME_CREDITS: readonly Credit[] = [
  {
    name: 'Node.js',
    license: 'MIT and others',
    url: 'https://github.com/nodejs/node/blob/main/LICENSE',
  },
  { name: 'Hunspell', license: 'MPL 1.1, GPL 2 or LGPL 2.1', url: 'https://hunspell.github.io/' },
  { name: 'libvips', license: 'LGPL 2.1 or later', url: 'https://www.libvips.org/' },
]

/** The fonts whose widths and heights `packages/word-layout` holds. */
export const FONT_METRICS_CREDITS: readonly Credit[] = [
  {
    name: 'Liberation (Red Hat, Google)',
    license: 'SIL OFL 1.1',
    url: 'https://github.com/liberationfonts/liberation-fonts',
  },
  {
    name: 'Carlito (Łukasz Dziedzic)',
    license: 'SIL OFL 1.1',
    url: 'https://github.com/googlefonts/carlito',
  },
  {
    name: 'Caladea (Carolina Giovagnoli, Andrés Torresi)',
    license: 'SIL OFL 1.1',
    url: 'https://github.com/huertatipografica/Caladea',
  },
  {
    name: 'Wine Tahoma (the Wine project authors)',
    license: 'LGPL 2.1 or later',
    url: 'https://www.winehq.org/',
  },
  {
    name: 'STIX Math (STI Pub Companies)',
    license: 'SIL OFL 1.1',
    url: 'https://www.stixfonts.org/',
  },
]
