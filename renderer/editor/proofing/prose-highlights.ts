import {
  outlineProse,
  type ParagraphDensity,
  type Place,
  type ProseOutline,
  type ProseParagraph,
  readParagraph,
  type SentenceLength,
} from '@shared/prose/prose-outline'
import type { OpenerCategory } from '@shared/prose/sentence-openers'
import { type StyleIssue, styleIssueFinders } from '@shared/prose/style-issues'
import type { Node } from '@tiptap/pm/model'
import { Decoration, type EditorView } from '@tiptap/pm/view'
import { proseMarks, showMarks } from '../extensions/marked-ranges'
import { scrollerOf } from '../host/scroller'
import { drawNearWindow, pageRange, showInMiddle } from './near-window'
import { mapTextblockOffsets, proseBlocks } from './textblock-offsets'

export type ProseHighlightRequest =
  | { readonly issueKey: StyleIssue }
  | { readonly sentenceLengthBucket: SentenceLength }
  | { readonly sentenceOpenerCategory: OpenerCategory }
  | { readonly paragraphDensityBucket: ParagraphDensity }
  | { readonly paragraphIndex: number }
  | { readonly sentenceIndex: number }
  | { readonly word: string }

/** Nodes are immutable, so after a pause only edited paragraphs are read again. */
const readBlocks = new WeakMap<Node, ProseParagraph>()

const LOOK = { class: 'prose-highlight' }

/** The decorations for what one figure of the text insights counts. */
export function buildProseHighlights(
  doc: Node,
  request: ProseHighlightRequest,
  language: string | null,
): Decoration[] {
  const paragraphs = proseBlocks(doc)
    .filter(({ block, position }) => position > 0 || block.type.name !== 'entityHeading')
    .map(placed => ({ ...mapTextblockOffsets(placed), block: placed.block }))
    .filter(({ text }) => text.trim() !== '')
  const outline = outlineProse(
    paragraphs.map(({ block, text }) => readBlock(block, text)),
    language,
  )
  const places = new Set(placesFor(outline, request))
  return [...places].map(place => {
    const { from, to } = paragraphs[place.paragraph]!.rangeOf(place.from, place.to)
    return Decoration.inline(from, to, LOOK)
  })
}

function readBlock(block: Node, text: string): ProseParagraph {
  const read = readBlocks.get(block) ?? readParagraph(text)
  readBlocks.set(block, read)
  return read
}

function placesFor(outline: ProseOutline, request: ProseHighlightRequest): readonly Place[] {
  const { words, sentences, paragraphs } = outline
  if ('issueKey' in request) return styleIssueFinders[request.issueKey](outline).flat()
  if ('sentenceLengthBucket' in request)
    return sentences.filter(({ bucket }) => bucket === request.sentenceLengthBucket)
  if ('sentenceOpenerCategory' in request)
    return sentences.filter(({ opener }) => opener === request.sentenceOpenerCategory)
  if ('paragraphDensityBucket' in request)
    return paragraphs.filter(({ density }) => density === request.paragraphDensityBucket)
  if ('paragraphIndex' in request)
    return paragraphs.filter((_, at) => at === request.paragraphIndex)
  if ('sentenceIndex' in request) return sentences.filter((_, at) => at === request.sentenceIndex)
  return words.filter(({ text }) => text === request.word)
}

/** Shows the marks near the viewport until an edit outdates their positions. Returns a function that stops this. */
export function markNearWindow(view: EditorView, marks: readonly Decoration[]): () => void {
  const { doc } = view.state
  return drawNearWindow(view, ({ from, to }) => {
    if (view.state.doc !== doc) return
    const near = marks.filter(mark => mark.to > from && mark.from < to)
    showMarks(view, proseMarks, near)
  })
}

export function scrollProseHighlightIntoView(view: EditorView, marks: readonly Decoration[]): void {
  const scroller = scrollerOf(view.dom)
  const [first] = [...marks].sort((a, b) => a.from - b.from)
  if (!first || !scroller) return
  const { top, bottom } = pageRange(view, first).getBoundingClientRect()
  const seen = scroller.getBoundingClientRect()
  if (top >= seen.top && bottom <= seen.bottom) return
  showInMiddle(view, first, 'smooth')
}
