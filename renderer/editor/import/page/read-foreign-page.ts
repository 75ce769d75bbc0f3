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

/** The text of other programs goes through all of these steps, whether it comes in a file or by the clipboard. */
export function readForeignPage(page: Document, isStory: boolean): void {
  for (const step of STEPS) step(page, isStory)
}
