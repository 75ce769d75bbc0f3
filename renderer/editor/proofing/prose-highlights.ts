import {
  outlineProse,
  type ParagraphDensity,
  type Place,
  type ProseOutline,
  type SentenceLength,
} from '@shared/prose/prose-outline'
import type { OpenerCategory } from '@shared/prose/sentence-openers'
import { type StyleIssue, styleIssueFinders } from '@shared/prose/style-issues'
import type { Node } from '@tiptap/pm/model'
import { Decoration, type EditorView } from '@tiptap/pm/view'
import { proseMarks } from '../extensions/marked-ranges'
import { mapTextblockOffsets, proseBlocks } from './textblock-offsets'

export type ProseHighlightRequest =
  | { readonly issueKey: StyleIssue }
  | { readonly sentenceLengthBucket: SentenceLength }
  | { readonly sentenceOpenerCategory: OpenerCategory }
  | { readonly paragraphDensityBucket: ParagraphDensity }
  | { readonly paragraphIndex: number }
  | { readonly sentenceIndex: number }
  | { readonly word: string }

const LOOK = { class: 'prose-highlight' }

/** Marks the places that one figure of the text insights counts. */
export function buildProseHighlights(doc: Node, request: ProseHighlightRequest): Decoration[] {
  const paragraphs = proseBlocks(doc)
    .filter(({ block, position }) => position > 0 || block.type.name !== 'entityHeading')
    .map(mapTextblockOffsets)
    .filter(({ text }) => text.trim() !== '')
  const places = new Set(placesFor(outlineProse(paragraphs.map(({ text }) => text)), request))
  return [...places].map(place => {
    const { from, to } = paragraphs[place.paragraph]!.rangeOf(place.from, place.to)
    return Decoration.inline(from, to, LOOK)
  })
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

export function scrollProseHighlightIntoView(view: EditorView): void {
  const starts =
    proseMarks
      .getState(view.state)
      ?.find()
      .map(({ from }) => from) ?? []
  if (starts.length === 0 || !view.dom.isConnected) return
  const { node } = view.domAtPos(
    starts.reduce((a, b) => Math.min(a, b)),
    1,
  )
  const element = node instanceof Element ? node : node.parentElement
  const box = element?.getBoundingClientRect()
  if (!box || (box.top >= 0 && box.bottom <= innerHeight)) return
  element?.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'smooth' })
}
