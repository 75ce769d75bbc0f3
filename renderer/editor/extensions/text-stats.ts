import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import { countWords } from '@shared/content/word-count'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { DocumentRange } from './blocks/changed-ranges'

type WordCountStorage = { words: () => number }

declare module '@tiptap/core' {
  interface Storage {
    wordCount: WordCountStorage
  }
}

/** Gives the word count of the text, as it is stored with it. */
export const WordCount = Extension.create<unknown, WordCountStorage>({
  name: 'wordCount',
  addStorage: () => ({ words: () => 0 }),
  onBeforeCreate() {
    this.storage.words = () => countBlockWords(this.editor.state.doc)
  },
})

const countedBlocks = new WeakMap<Node, number>()

/** Blocks never change, they are replaced: each is counted once. */
export function countBlockWords(node: Node): number {
  const known = countedBlocks.get(node)
  if (known !== undefined) return known
  const words = node.isTextblock ? countTextBlock(node) : sumOfChildren(node)
  countedBlocks.set(node, words)
  return words
}

/** The words and characters that a writer sees in a part of the text, the title left out. */
export function getTextStats(doc: Node, range?: DocumentRange) {
  const text = getEditorPlainText(doc, range).trim()
  return { words: countWords(text), characters: countGraphemes(text) }
}

export function getEditorPlainText(
  node: Node,
  { from, to }: DocumentRange = { from: 0, to: node.content.size },
  blockSeparator = '\n',
): string {
  const texts: string[] = []
  node.nodesBetween(from, to, (block, position) => {
    if (!block.isTextblock) return true
    if (block.type.name === 'entityHeading') return false
    const start = Math.max(0, from - position - 1)
    const end = Math.min(block.content.size, to - position - 1)
    texts.push(block.textBetween(start, end, blockSeparator, leafText))
    return false
  })
  return texts.join(blockSeparator)
}

const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' })

export const countGraphemes = (text: string) => [...graphemes.segment(text)].length

function countTextBlock(block: Node): number {
  if (block.type.name === 'entityHeading') return 0
  return countWords(block.textBetween(0, block.content.size, ' ', leafText))
}

function sumOfChildren(node: Node): number {
  let words = 0
  node.forEach(child => {
    words += countBlockWords(child)
  })
  return words
}

const leafText = ({ type, attrs }: Node) =>
  type.name === 'entityMention' ? getEntityMentionLabel(attrs) : ' '
