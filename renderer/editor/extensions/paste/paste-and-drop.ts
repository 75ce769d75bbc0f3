import { readForeignPage } from '@pages/editor/import/page/read-foreign-page'
import { toLineFeeds } from '@pages/editor/import/plain-text/line-ends'
import { type Editor, Extension } from '@tiptap/core'
import { Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import { renewPastedSpeech } from '../../dialogue/dialogue-identity'
import { withoutForeignReferences } from '../../mentions/mention-displays'
import { withoutIdentity } from '../blocks/copied-content'
import { thenMoveCaretAfter } from '../keys/caret-after-selection'
import { selectUpToBorder } from '../keys/selection-boundary-delete'
import { pasteAfterNode } from '../keys/type-after-node'
import { dropsCopy } from '../pointer/drops-copy'
import { goOnAfterPaste } from './caret-near'
import { pasteCells } from './cells'
import { cleanSlice } from './cleanup'
import type { Drop, LibraryPaste, Paste } from './handlers'
import { dropIntoLine, joinLine, pasteBeforeWords, pasteIntoLine } from './into-line'
import { pasteBack } from './paste-back'
import { dropPictures, pastePictures, type StorePicture } from './pictures'
import { readPlainText } from './plain-text'

type Options = {
  readonly getProjectUuid: () => string | null
  readonly storePicture: StorePicture | undefined
  readonly isStory: boolean
}

/** The first handler that returns true has handled the paste. If none does, the paste replaces the selection. */
const pastes = (editor: Editor, { storePicture }: Options): readonly Paste[] => [
  pasteBack, // where it was cut from, it becomes what it was
  pasteAfterNode, // a selected block or name stays: the caret goes after it, and the paste goes on
  thenMoveCaretAfter(byLibrary(editor, 'link')), // an address links the selected words
  pastePictures(editor, storePicture), // files of pictures
  (_view, _event, { size }) => size === 0, // ProseMirror would look for more in a field that takes the focus
  selectUpToBorder, // words up to the start of the next block, which stays whole: the paste goes on
  pasteCells, // cells fill those of a table
  pasteIntoLine, // into a title, a summary or code: words join it, blocks go below
  (...paste) => isNumbered(paste[1]) && byLibrary(editor, 'orderedList')(...paste),
  byLibrary(editor, 'codeBlock'), // code from a code editor, with its language
  pasteBeforeWords, // in place of an empty line, or into a written one, of which the rest goes on below
]

/** The first handler that returns true has handled the drop. If none does, it is inserted at the pointer. */
const drops = (editor: Editor, { storePicture }: Options): readonly Drop[] => [
  dropPictures(editor, storePicture), // files of pictures
  dropIntoLine, // on a title, a summary or code: words join it, blocks go below
]

/**
 * Reads pasted and dropped content, and decides where it goes, in the order of the lists above. The paste rules of
 * marks, which turn "*word*" and addresses into marks, then run on the result.
 */
export const PasteAndDrop = Extension.create<Options>({
  name: 'pasteAndDrop',

  addOptions: () => ({ getProjectUuid: () => null, storePicture: undefined, isStory: false }),

  addProseMirrorPlugins() {
    const { editor, options } = this
    const [allPastes, allDrops] = [pastes(editor, options), drops(editor, options)]
    let isForeign = false
    let dropped: 'moved' | 'copied' | null = null
    return [
      new Plugin({
        appendTransaction: goOnAfterPaste,
        props: {
          handleDOMEvents: {
            paste() {
              dropped = null
            },
            drop({ dragging }, event) {
              dropped = dropsCopy(event) ? 'copied' : dragging && 'moved'
            },
          },
          transformPastedText: toLineFeeds,
          clipboardTextParser: readPlainText(options.isStory),
          transformPastedHTML(html) {
            isForeign = !html.includes('data-pm-slice')
            const read = isForeign
              ? readForeignPage(html, options.isStory).documentElement.innerHTML
              : keepLastBreaks(html)
            return withoutForeignReferences(read, options.getProjectUuid())
          },
          transformPasted(slice, { state }) {
            const { content, openStart, openEnd } = cleanSlice(slice, isForeign)
            const blocks = dropped === 'copied' ? withoutIdentity(content) : content
            const speech = dropped === 'moved' ? blocks : renewPastedSpeech(blocks)
            isForeign = false
            dropped = null
            return joinLine(new Slice(speech, openStart, openEnd), state)
          },
          handlePaste: (...paste) => allPastes.some(take => take(...paste)),
          handleDrop: (...drop) => allDrops.some(take => take(...drop)),
        },
      }),
    ]
  },
})

/**
 * ProseMirror takes a break with nothing behind it for one that keeps a paragraph open, as on web pages. Here it ends a
 * line of verse.
 * @workaround prosemirror-view 1.44.4
 */
const keepLastBreaks = (html: string) => html.replace(/<br>(?=<\/)/g, '$&<!---->')

/** Lines of plain text with numbers. The library also takes "3. März", "M. Dupont" and "A. Christie" for a list. */
const isNumbered = ({ clipboardData }: ClipboardEvent) =>
  /^\s*1[.)]\s.*[\r\n]\s*2[.)]\s/.test(clipboardData?.getData('text/plain') ?? '')

/** Calls a paste handler that `editor-content.ts` has moved to the extension's storage. */
const byLibrary =
  (editor: Editor, name: LibraryPaste): Paste =>
  (...paste) =>
    editor.storage[name].handlePaste(...paste)
