import { nestLooseLists, openItems } from './loose-lists'
import { placePictures } from './place-pictures'
import { openSceneGaps } from './scene-gaps'
import { applyStyleSheet } from './style-sheet'
import { readTables } from './tables'
import { readWebPage } from './web-page'
import { nestWordLists } from './word-lists'
import { readWordMarks } from './word-marks'

const STEPS: readonly ((page: Document, isStory: boolean) => void)[] = [
  readWebPage, // words, lines and tasks, as web pages and mail programs show them
  readTables, // captions, aligned columns and rows with missing cells
  placePictures, // pictures within a sentence or a heading
  readWordMarks, // highlighting, comments, tracked changes, footnotes and drop caps of Word
  nestWordLists, // paragraphs of Word that are items of a list, or speeches of a story
  nestLooseLists, // lists that stand beside the item that they belong to
  openItems, // items that begin with a picture, a table or a list
  applyStyleSheet, // after these, as it drops the properties of Word that they read
  openSceneGaps, // scenes that only the space of a style parts
]

/** `DOMParser` drops the tags of cells that come without their table. */
const IS_PART_OF_TABLE = /^\s*(?:<meta[^<>]*>\s*)*<(?:t[rdh]|tbody|thead|tfoot|col|caption)[\s>]/i

/**
 * The text of other programs goes through all of these steps, whether it comes in a file or by the clipboard. Nothing of
 * it is loaded or run.
 */
export function readForeignPage(html: string, isStory: boolean): Document {
  const whole = IS_PART_OF_TABLE.test(html) ? `<table>${html}</table>` : html
  const page = new DOMParser().parseFromString(whole, 'text/html')
  for (const step of STEPS) step(page, isStory)
  return page
}
