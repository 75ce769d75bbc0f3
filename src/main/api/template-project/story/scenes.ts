/**
 * The sample story. It is the first thing that many writers see, so it has to be worth reading, and to
 * make room: whoever changes it keeps both in mind. Names in square brackets become mentions.
 */

export const projectText =
  'This sample follows five travellers who look for their names, and along the way it shows how scenes, concepts, relationships, manuscripts, maps, calendars, labels and gallery images work together. Replace anything you find here with a story of your own.'

/**
 * Every folder gets this same text, so it can't speak of one in particular. It is turned into a
 * document with an empty cast, which means that a name in square brackets would have nothing to
 * refer to.
 */
export const folderText =
  'A folder groups scenes that belong together. Drag scenes from one folder to another whenever the draft wants a different order.'

/**
 * Everything but the parent is spread into the folder's row, so a field added here needs a
 * matching column.
 */
type Folder = {
  /**
   * Children and scenes find their folder by this name, so it has to be unique, and a change must
   * be repeated wherever the folder is named.
   */
  readonly name: string
  /**
   * The name of another folder that stands earlier in the list. Without it the folder is at the
   * top level.
   */
  readonly parent?: string
  /**
   * Counted from 1 within one parent, together with the scenes there. 'Drafts and Ideas' holds the
   * folder 'Earlier Drafts' at 1, Scene 07 at 2 and Scene 08 at 3.
   */
  readonly position: number
  readonly color: string
}

/** Parents before their children. Folders and scenes under one parent share one row of positions. */
export const folders: readonly Folder[] = [
  { name: 'Thread One', position: 1, color: '#E6C97A' },
  { name: 'Thread Two', position: 2, color: '#7AA7E6' },
  { name: 'Drafts and Ideas', position: 3, color: '#B08CE6' },
  { name: 'Earlier Drafts', parent: 'Drafts and Ideas', position: 1, color: '#8C8C8C' },
]

/** “said” and the speaker follow the words, so a comma ends them, never a full stop. */
type Line = { readonly speaker: string; readonly words: string }

/**
 * One scene as the story tells it. Its parts are stored at different moments: name, folder and
 * position with the row, text and lines once the cast is complete, and the date as an attribute
 * after the calendar.
 */
type Scene = {
  /**
   * The key to the scene in the cast, so it must differ from the name of every other scene and
   * concept. Notes, the board and the second manuscript repeat such names as plain strings and
   * have to follow when one changes.
   */
  readonly name: string
  /**
   * Must match a folder's name exactly. An unknown name raises no error; the scene would just not
   * be placed in a folder.
   */
  readonly folder?: string
  /**
   * Shares its numbering with the folders beside it: at the top level the three folders take 1 to
   * 3, and Scene 10, which has no folder, takes 4.
   */
  readonly position: number
  /**
   * Prose only. The spoken lines are kept apart and follow it as paragraphs of their own.
   */
  readonly text: string
  /**
   * The tuple asks for exactly two lines, and their order is the order of speaking. Each speaker
   * is looked up in the cast, so it has to be the exact name of a concept.
   */
  readonly lines: readonly [Line, Line]
  /**
   * One year and one month serve for both the start and the end, so a scene can't run across the
   * end of a month.
   */
  readonly date: {
    /**
     * Has to be 1 or later, because the first era starts in year 1 and an earlier year belongs to
     * none.
     */
    readonly year: number
    /**
     * The number of the month in the story's calendar, from 1 to 12, not a database id.
     */
    readonly month: number
    readonly day: number
    /**
     * Inclusive, not before day, and within the length of the month. Scene 10 ends on day 31,
     * which works because the twelfth month has 31 days.
     */
    readonly endDay: number
  }
}

/**
 * The order of this list has effects elsewhere. It decides the order of insertion, and with it
 * which scene counts as edited last; it decides which six scenes are marked 'Draft'; and it is the
 * sequence of the first manuscript. A scene put in at the front would become the one offered first
 * and would turn Scene 06 into an 'Outline'. Folders and positions are independent of it.
 */
export const scenes: readonly Scene[] = [
  {
    name: 'Scene 01',
    folder: 'Thread One',
    position: 1,
    text: 'Scene 01 is a sample scene, and everyone in it knows. It is short, and will gladly step aside for your own prose, your notes or a quick sketch. Until then it belongs to [God 01] and [Herald 01]; their names are links here, so point at one to see who it is. Snow had shut the pass for nine nights. The god kept the lamps burning all the same, and on the tenth the herald came up the steps with nothing to announce: since the spring when every name in the country went out like a candle, there had been only numbers.',
    lines: [
      { speaker: 'God 01', words: 'The road is closed until the thaw. What can be so urgent?' },
      { speaker: 'Herald 01', words: 'Somebody must have our names. I mean to go and ask,' },
    ],
    date: { year: 1452, month: 1, day: 8, endDay: 9 },
  },
  {
    name: 'Scene 02',
    folder: 'Thread One',
    position: 2,
    text: 'Scene 02 is a sample of a river, drawn in one line. It is short enough to wade through, and your prose, your plans or a sketch may flow over it whenever you like. [God 01] and [Herald 01] are mentioned on this bank, so that you can find them again from pages of their own. They had come down with the meltwater. The ferry lay in the fog at the end of its rope; its keeper sat in it, eating an apple; and under it, broad and brown and wide awake, lay the god of the river, who wished to know what they would pay with.',
    lines: [
      { speaker: 'God 02', words: 'Travellers pay with a name. That is the toll,' },
      { speaker: 'Character 01', words: 'They have none, and neither have I. Let them owe it,' },
    ],
    date: { year: 1452, month: 3, day: 17, endDay: 19 },
  },
  {
    name: 'Scene 03',
    folder: 'Thread One',
    position: 3,
    text: 'Scene 03 is a sample of a city. It is a short one, so build on: with prose, with notes, with a sketch of the streets. [God 01] and [Herald 01] are mentioned by name here, which is more than could be said of the streets. The signs had gone blank, and people found their way home by smell, past bread, then leather, then rain. On the steps of the market sat a girl with a pen in her sleeve. She had never written with it. What should she write, she asked, in a city where nothing is called anything?',
    lines: [
      {
        speaker: 'Herald 01',
        words: 'I used to know every door here by its name. Now I am lost,',
      },
      { speaker: 'Character 02', words: 'Good. Then you will look where you are going,' },
    ],
    date: { year: 1452, month: 5, day: 4, endDay: 7 },
  },
  {
    name: 'Scene 04',
    folder: 'Thread Two',
    position: 1,
    text: 'Scene 04 is a sample with something buried in it. It is short, like most digs; your prose, your notes or a sketch can go as deep as they please. [God 01] and [Herald 01] are mentioned here because one of them had lost it. In high summer the river drew back from its bed, and the ferryman stepped on a bell. It was the one that used to ring before every name: good bronze, a fine lip, no tongue. They took turns shaking it, and listened, very politely, to nothing.',
    lines: [
      { speaker: 'Character 01', words: 'It does not ring. Is it broken?' },
      { speaker: 'God 01', words: 'It is waiting. A bell must have something to say,' },
    ],
    date: { year: 1452, month: 8, day: 12, endDay: 15 },
  },
  {
    name: 'Scene 05',
    folder: 'Thread Two',
    position: 2,
    text: 'Scene 05 is a sample of waiting. It is short, although it did not feel so at the time; your prose, a plan or a sketch would have been company. [God 01] and [Herald 01] are mentioned only because they were missing: they had gone ahead to look for the road, and the first frost had come back without them. The girl and the river god kept a fire on the sandbank. She counted the stars and gave each of them a number, as one did now. Then, when nobody was looking, she gave one of them a name. She did not say it aloud. It stayed lit until the morning.',
    lines: [
      { speaker: 'Character 02', words: 'What if they have been written out?' },
      { speaker: 'God 02', words: 'Then somebody is writing. Put on another log,' },
    ],
    date: { year: 1452, month: 11, day: 22, endDay: 24 },
  },
  {
    name: 'Scene 06',
    folder: 'Thread Two',
    position: 3,
    text: 'Scene 06 is a sample with a letter in it. It is short, as letters were that winter, and you may write over it in prose, in notes or in a hasty sketch. [God 01] and [Herald 01], mentioned here and snowed in here, had one candle and one secret between them. For almost three years the herald had carried a letter from door to door and could not deliver it, for the line where the name belongs had gone white. The god held it up to the flame, and the words showed through the paper. There were only four: Begin wherever you like.',
    lines: [
      { speaker: 'God 01', words: 'You could have opened it long ago,' },
      {
        speaker: 'Herald 01',
        words: 'It was not addressed to me. It is for whoever finds us,',
      },
    ],
    date: { year: 1453, month: 2, day: 6, endDay: 8 },
  },
  {
    name: 'Scene 07',
    folder: 'Drafts and Ideas',
    position: 2,
    text: 'Scene 07 is a sample that got its feet wet. It is short because there was no time; there is room on the high ground for your prose, your notes and a sketch. [God 01] and [Herald 01] are mentioned in the first boat. It had rained for a week in the mountains, and the river came up through the floors of the city, politely at first. The ferryman took everybody: the bakers, the geese, the clock from the town hall. Nobody asked for a toll, and nobody asked for a name. People simply said you, and held out a hand.',
    lines: [
      { speaker: 'God 02', words: 'I cannot stop. I am what I am,' },
      { speaker: 'Character 01', words: 'Then carry us. You are that, too,' },
    ],
    date: { year: 1453, month: 6, day: 14, endDay: 18 },
  },
  {
    name: 'Scene 08',
    folder: 'Drafts and Ideas',
    position: 3,
    text: 'Scene 08 is a sample of a promise. It is short, as promises should be; prose can draw it out, notes can plan it, and a sketch will do for now. [God 01] and [Herald 01] are mentioned, the one as a witness and the other because it was the herald who promised. When the water had gone they laid the silent bell in the sun to dry. Beyond the last hill sat the council, where names are kept. All five were afraid of it, each of something different: that there would be no names left; that there would be plenty, and none that fitted; that one would fit, and would have to be lived up to.',
    lines: [
      { speaker: 'Herald 01', words: 'If I get my name back, I will ring yours first,' },
      { speaker: 'Character 02', words: 'And if there is only one left, we will share it,' },
    ],
    date: { year: 1453, month: 10, day: 3, endDay: 6 },
  },
  {
    name: 'Scene 09',
    folder: 'Earlier Drafts',
    position: 1,
    text: 'Scene 09 is a sample before a full council. It is short, because the council likes things short; prose, notes and sketches may be handed in at any time. [God 01] and [Herald 01] are mentioned in the minutes. Seven old people opened all their drawers, and there was not a name in any of them, nor had there ever been. They had only kept the numbers. Names, said the eldest, are not kept. They are given, and always by the same sort of person: somebody who sits down in a quiet room and begins to wonder who you are.',
    lines: [
      { speaker: 'Character 01', words: 'And where do we find such a person?' },
      { speaker: 'God 01', words: 'Hush. I believe we are being read,' },
    ],
    date: { year: 1454, month: 4, day: 19, endDay: 22 },
  },
  {
    name: 'Scene 10',
    position: 4,
    text: 'Scene 10 is the last sample, and it goes home. It is short, so that what follows can be long: your prose, your notes, the first sketch of anything at all. [God 01] and [Herald 01] are mentioned by their numbers one last time. On the last evening of the year they climbed back to the pass, all five, hung the bell in its tower, lit the lamps and laid the table for six. The girl put her pen beside the empty plate. Outside lay the snow, white to the very margins, without a mark on it. And overhead, very softly, the bell drew breath.',
    lines: [
      { speaker: 'Character 02', words: 'Will it hurt, being written over?' },
      { speaker: 'God 02', words: 'No. It is how one begins,' },
    ],
    date: { year: 1454, month: 12, day: 27, endDay: 31 },
  },
]

/**
 * Shared by all manuscripts below, so it has to be true of a full reading order as well as of a
 * single scene.
 */
export const manuscriptText =
  'A template manuscript that shows how segments compose into a reading order.'

/**
 * List order gives the manuscripts their positions, 1 and 2, and the order of titles within each
 * gives the positions of its entries.
 */
export const manuscripts = [
  { name: 'Reading Order', scenes: scenes.map(({ name }) => name) },
  { name: 'Alternate Draft', scenes: ['Scene 02'] },
]
