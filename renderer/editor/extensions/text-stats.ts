import { countWords } from '@shared/content/word-count'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { wordsBetween } from './blocks/block-text'
import { endOfTitle } from './title/title-block'

type WordCountStorage = { words: () => number }

declare module '@tiptap/core' {
  interface Storage {
    wordCount: WordCountStorage
  }
}

export const WordCount = Extension.create<unknown, WordCountStorage>({
  name: 'wordCount',
  addStorage: () => ({ words: () => 0 }),
  onBeforeCreate() {
    this.storage.words = () => countBlockWords(this.editor.state.doc)
  },
})

const countedBlocks = new WeakMap<Node, number>()

/** Nodes are immutable, so the count of each is cached. */
export function countBlockWords(node: Node): number {
  const known = countedBlocks.get(node)
  if (known !== undefined) return known
  const words = node.isTextblock ? countTextBlock(node) : sumOfChildren(node)
  countedBlocks.set(node, words)
  return words
}

function countTextBlock(block: Node): number {
  if (block.type.name === 'entityHeading') return 0
  return countWords(wordsBetween(block, 0, block.content.size))
}

function sumOfChildren(node: Node): number {
  let words = 0
  node.forEach(child => {
    words += countBlockWords(child)
  })
  return words
}

/** Text of only these has one grapheme for each character, and skips the slow segmenter. */
const SINGLE_CHARACTERS = /^[\u0020-\u02ff\u2010-\u2027]*$/

const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' })

function countCharacters(line: string): number {
  if (SINGLE_CHARACTERS.test(line)) return line.length
  let characters = 0
  for (const _ of graphemes.segment(line)) characters += 1
  return characters
}

/** The words and characters between two places of the text, without the title. */
export function countTextBetween(doc: Node, from: number, to: number) {
  const start = Math.max(from, endOfTitle(doc))
  const text = start < to ? wordsBetween(doc, start, to, '\n').trim() : ''
  const lines = text.split('\n')
  return {
    words: countWords(text),
    characters: lines.reduce((sum, line) => sum + countCharacters(line), lines.length - 1),
  }
}
