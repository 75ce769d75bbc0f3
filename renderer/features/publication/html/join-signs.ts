import { keepSignsWithWords, WORD_JOINER } from '@shared/typography/signs-with-words'
import { WORD_CHARACTER } from '@shared/utils/word-character'
import { PARAGRAPHS } from '../pagination/separate-lines'
import { textsIn } from '../pagination/texts-in'

/** An element within a word may part it when it is read aloud or looked up. */
const SIGN_OR_WORD = `(?:${WORD_CHARACTER}+(?:['’]${WORD_CHARACTER}+)*|\\S)`
const JOINED = new RegExp(`(${SIGN_OR_WORD}(?:${WORD_JOINER}${SIGN_OR_WORD})+)`, 'u')
const JOINED_TO_BEFORE = new RegExp(`^(?:${WORD_JOINER}${SIGN_OR_WORD})*`, 'u')
const AT_END = new RegExp(`${SIGN_OR_WORD}$`, 'u')

/** Keeps signs on the line of their word. Elements do what word joiners would: those turn up in copied text. */
export function joinSigns(container: HTMLElement, language: string): void {
  // names are texts of their own
  container.normalize()
  // one for all: each change updates all live ranges
  const range = container.ownerDocument.createRange()
  for (const paragraph of container.querySelectorAll(PARAGRAPHS)) {
    const texts = textsIn(paragraph).filter(text => !text.parentElement!.closest('pre, code'))
    for (const [index, text] of texts.entries()) {
      // it may stand in a text of its own, as in italics, but not above a line break
      const word = text.previousSibling?.nodeName === 'BR' ? undefined : texts[index - 1]
      text.data = keepSignsWithWords(text.data, language, word?.data)
      range.setEnd(text, JOINED_TO_BEFORE.exec(text.data)![0].length)
      if (text.data.startsWith(WORD_JOINER)) joinFrom(word, AT_END, range)
    }
  }
  for (const mark of container.querySelectorAll('sup')) {
    if (/\s/.test(mark.textContent)) continue
    range.setEndAfter(mark)
    // browsers may break the line after a full stop
    joinFrom(lastNodeIn(mark.previousSibling), /[^\s\p{L}\p{N}]$/u, range)
  }
  for (const text of textsIn(container)) replaceJoiners(text)
}

const lastNodeIn = (node: Node | null): Node | null =>
  node?.lastChild ? lastNodeIn(node.lastChild) : node

/** Puts the end of the word and all up to the end of the range into one element. */
function joinFrom(word: Node | null | undefined, end: RegExp, range: Range): void {
  const place = word?.nodeValue?.search(end) ?? -1
  if (!word || place < 0) return
  range.setStart(word, place)
  range.insertNode(joined(word, range.extractContents()))
}

function replaceJoiners(text: Text): void {
  if (!text.data.includes(WORD_JOINER)) return
  const parts = text.data.split(JOINED).map(part => part.replaceAll(WORD_JOINER, ''))
  text.replaceWith(...parts.map((part, index) => (index % 2 === 0 ? part : joined(text, part))))
}

function joined({ ownerDocument }: Node, content: string | DocumentFragment): HTMLElement {
  const element = ownerDocument!.createElement('span')
  element.style.whiteSpace = 'nowrap'
  element.append(content)
  return element
}
