import { type SpelledWord, spelledWords } from '@shared/spelling/spelled-words'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { blockText } from '../../extensions/blocks/block-text'
import { replaceText } from '../replace-text'
import { isProse, type PlacedBlock } from '../textblock-offsets'
import { isKnownMisspelled } from './word-verdicts'

export type PlacedWord = { readonly word: string; readonly from: number; readonly to: number }

const wordsOfBlocks = new WeakMap<Node, readonly SpelledWord[]>()

/** A block's words outside links and inline code. An edited block is a new node, so only that is split again. */
export function wordsOf(block: Node): readonly SpelledWord[] {
  let words = wordsOfBlocks.get(block)
  if (!words) {
    // the "s" after a mention is too short to be judged, but its "ll" is not
    const text = blockText(block).replace(/\ufffc['’]\p{L}+/gu, rest => ' '.repeat(rest.length))
    words = spelledWords(text).filter(({ word, offset }) =>
      isProse(block, offset, offset + word.length),
    )
    wordsOfBlocks.set(block, words)
  }
  return words
}

export const misspelledWordsOf = ({ block, position }: PlacedBlock): PlacedWord[] =>
  wordsOf(block)
    .filter(({ word }) => isKnownMisspelled(word))
    .map(({ word: checked, offset }) => {
      // an apostrophe as in "goin’" may also be a closing quotation mark
      const word = checked.replace(/['’]$/, '')
      const from = position + 1 + offset
      return { word, from, to: from + word.length }
    })

export function findMisspelledWordAt(doc: Node, position: number): PlacedWord | null {
  const place = doc.resolve(position)
  if (!place.parent.isTextblock || place.parent.type.spec.code) return null
  const words = misspelledWordsOf({ block: place.parent, position: place.before() })
  return words.find(({ from, to }) => from <= position && position <= to) ?? null
}

/** Does nothing once the text is no longer `doc`, in which the word was found. */
export function replaceMisspelledWord(
  editor: Editor,
  doc: Node,
  { word, from }: PlacedWord,
  replacement: string,
): boolean {
  if (editor.isDestroyed || !editor.isEditable) return false
  if (editor.state.doc !== doc || replacement === word) return false
  replaceText(editor, from, word, replacement)
  return true
}
