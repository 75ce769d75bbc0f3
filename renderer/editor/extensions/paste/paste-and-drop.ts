import { type Editor, Extension } from '@tiptap/core'
import { Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import { renewPastedSpeech } from '../../dialogue/dialogue-identity'
import { withoutForeignReferences } from '../../mentions/mention-displays'
import { withoutIdentity } from '../blocks/copied-content'
import { thenMoveCaretAfter } from '../keys/caret-after-selection'
import { pasteAfterNode } from '../keys/type-after-node'
import { dropsCopy } from '../pointer/drops-copy'
import { pasteCells } from './cells'
import { cleanSlice, openItems } from './cleanup'
import { readForeignHtml } from './foreign-html'
import type { Drop, LibraryPaste, Paste } from './handlers'
import { dropIntoLine, pasteIntoLine } from './into-line'
import { nestLooseLists } from './loose-lists'
import { pasteBack } from './paste-back'
import { dropPictures, pastePictures, type StorePicture } from './pictures'
import { readLineEnds, readPlainText } from './plain-text'
import { nestWordLists } from './word-lists'
import { readWordMarks } from './word-marks'

type Options = {
  readonly getProjectId: () => number | null
  readonly storePicture: StorePicture | undefined
}

/** The HTML of other programs goes through all of these. */
const FOREIGN_HTML = [
  readForeignHtml, // lines, tasks and tables, as web pages and mail programs show them
  readWordMarks, // highlighting, comments, footnotes and drop caps of Word
  nestWordLists, // paragraphs of Word that are items of a list
  nestLooseLists, // lists that stand beside the item that they belong to
  openItems, // items that begin with a picture, a table or a list
]

/** The first that returns true has taken the paste. One that nobody takes replaces the selection. */
const pastes = (editor: Editor, { storePicture }: Options): readonly Paste[] => [
  pasteBack, // where it was cut from, it becomes what it was
  pasteAfterNode, // a selected block or name stays: the caret goes behind it, and the paste goes on
  thenMoveCaretAfter(byLibrary(editor, 'link')), // an address links the selected words
  pastePictures(editor, storePicture), // files of pictures
  (_view, _event, { size }) => size === 0, // ProseMirror would look for more in a field that takes the focus
  pasteCells, // cells fill those of a table
  pasteIntoLine, // into a title, a summary or code: words join it, blocks go below
  byLibrary(editor, 'orderedList'), // lines of plain text that begin with numbers
  byLibrary(editor, 'codeBlock'), // code from a code editor, with its language
]

/** The first that returns true has taken the drop. One that nobody takes lands at the pointer. */
const drops = (editor: Editor, { storePicture }: Options): readonly Drop[] => [
  dropPictures(editor, storePicture), // files of pictures
  dropIntoLine, // on a title, a summary or code: words join it, blocks go below
]

/**
 * All that happens to a paste or a drop, from top to bottom: how it is read, and what becomes of it. The paste rules of
 * marks, which read "*word*" and addresses, go over the result.
 */
export const PasteAndDrop = Extension.create<Options>({
  name: 'pasteAndDrop',

  addOptions: () => ({ getProjectId: () => null, storePicture: undefined }),

  addProseMirrorPlugins() {
    const { editor, options } = this
    const [allPastes, allDrops] = [pastes(editor, options), drops(editor, options)]
    let isForeign = false
    let dropped: 'moved' | 'copied' | null = null
    return [
      new Plugin({
        props: {
          handleDOMEvents: {
            paste() {
              dropped = null
            },
            drop({ dragging }, event) {
              dropped = dropsCopy(event) ? 'copied' : dragging && 'moved'
            },
          },
          transformPastedText: readLineEnds,
          clipboardTextParser: readPlainText,
          transformPastedHTML(html) {
            isForeign = !html.includes('data-pm-slice')
            const read = isForeign ? FOREIGN_HTML.reduce((each, step) => step(each), html) : html
            return withoutForeignReferences(read, options.getProjectId())
          },
          transformPasted(slice, { state }) {
            const { content, openStart, openEnd } = cleanSlice(slice, state, isForeign)
            const blocks = dropped === 'copied' ? withoutIdentity(content) : content
            const speech = dropped === 'moved' ? blocks : renewPastedSpeech(blocks)
            isForeign = false
            dropped = null
            return new Slice(speech, openStart, openEnd)
          },
          handlePaste: (...paste) => allPastes.some(take => take(...paste)),
          handleDrop: (...drop) => allDrops.some(take => take(...drop)),
        },
      }),
    ]
  },
})

/** `editor-content.ts` has taken the handlers of these nodes and marks out of their own plugins. */
const byLibrary =
  (editor: Editor, name: LibraryPaste): Paste =>
  (...paste) =>
    editor.storage[name].handlePaste(...paste)
