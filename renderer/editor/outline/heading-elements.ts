import { translate } from '@pages/foundation/texts/translate'
import type { OutlineHeading } from './document-outline-panel'

export type HeadingElement = OutlineHeading & { readonly element: HTMLElement }

/** A heading counts as reached a little before it stands at the top. */
const REACHED_PX = 96

const MOST_NODES = 160
const MOST_CHARACTERS = 280

const headingSelector = 'h1, h2, h3, h4, h5, h6'
const separatingTags: readonly string[] = ['P', 'DIV', 'LI', 'BR']

/** Headings in closed details are left out: they can't be scrolled to. */
export const readHeadings = (text: HTMLElement): HeadingElement[] =>
  [...text.querySelectorAll<HTMLElement>(headingSelector)]
    .filter(element => element.checkVisibility())
    .map(element => ({
      element,
      level: Number(element.tagName[1]),
      text: element.textContent?.trim() || translate('editor.documentOutline.untitledHeading'),
    }))

export const areSameHeadings = (a: readonly HeadingElement[], b: readonly HeadingElement[]) =>
  a.length === b.length &&
  a.every((heading, index) => {
    const other = b[index]!
    return (
      heading.element === other.element &&
      heading.level === other.level &&
      heading.text === other.text
    )
  })

/** The last heading above this height; the first one while none is. */
export function activeHeadingIndex(headings: readonly HeadingElement[], top: number): number {
  const isReached = ({ element }: HeadingElement) =>
    element.getBoundingClientRect().top <= top + REACHED_PX
  return Math.max(0, headings.findLastIndex(isReached))
}

/** The first words below a heading, up to the next one. */
export function previewTextAfter(heading: HTMLElement, text: HTMLElement): string {
  const walker = document.createTreeWalker(text, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT)
  walker.currentNode = heading
  let preview = ''
  for (let count = 0; count < MOST_NODES && preview.length < MOST_CHARACTERS; count += 1) {
    const node = walker.nextNode()
    if (!node) break
    const element = node instanceof HTMLElement ? node : node.parentElement
    if (heading.contains(node) || element?.closest('[contenteditable="false"]')) continue
    if (node instanceof HTMLElement) {
      if (node.matches(headingSelector)) break
      if (separatingTags.includes(node.tagName)) preview += ' '
    } else {
      preview += node.textContent?.slice(0, MOST_CHARACTERS - preview.length) ?? ''
    }
  }
  return preview.trim()
}
