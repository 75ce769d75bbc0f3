import type { Editor, EditorEvents } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Decoration } from '@tiptap/pm/view'
import { blockText } from '../../extensions/blocks/block-text'
import { grammarMarks, showMarks } from '../../extensions/marked-ranges'
import { drawNearWindow } from '../near-window'
import { replaceText } from '../replace-text'
import { isProse, mapTextblockOffsets, proseBlocks } from '../textblock-offsets'
import type { GrammarIssue, GrammarRequest, GrammarSuggestion } from './grammar-messages'
import type { GrammarWorkerClient } from './grammar-worker-client'

const REST_MS = 400
/** A long text shows what has been found so far after this many newly checked blocks. */
const BLOCKS_PER_REPORT = 100

export type GrammarStatus = 'checking' | 'ready' | 'error'

/** An issue at positions of the document, with the block as it was when it was checked. */
export type PlacedIssue = GrammarIssue & { readonly block: Node; readonly blockPosition: number }

type Options = Omit<GrammarRequest, 'block'> & {
  readonly client: Pick<GrammarWorkerClient, 'lint' | 'cancel'>
  readonly onStatus: (status: GrammarStatus) => void
}

/** "Ignore once" holds until the block is edited, which makes it a new node. */
const dismissed = new WeakMap<Node, ReadonlySet<string>>()
const keyOf = ({ rule, from, to }: GrammarIssue, start = 0) =>
  `${from - start}:${to - start}:${rule}`

/**
 * Checks the editor's text after each pause. Returns a function that stops this. Only edited blocks go
 * to the worker.
 */
export function checkGrammar(editor: Editor, { client, onStatus, ...rules }: Options): () => void {
  const owner = Symbol('grammar check')
  /** At offsets from the start of the block's content. */
  const issuesOfBlocks = new WeakMap<Node, readonly GrammarIssue[]>()
  let generation = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  let stopDrawing = () => {}
  const hide = () => {
    stopDrawing()
    if (!editor.isDestroyed) showMarks(editor.view, grammarMarks, [])
  }
  const show = () => {
    stopDrawing()
    stopDrawing = drawNearWindow(editor.view, ({ from, to }) => {
      const marks = proseBlocks(editor.state.doc, from, to).flatMap(({ block, position }) =>
        (issuesOfBlocks.get(block) ?? [])
          .filter(issue => !dismissed.get(block)?.has(keyOf(issue)))
          .map(issue => markOf(issue, block, position + 1)),
      )
      showMarks(editor.view, grammarMarks, marks)
    })
  }
  const run = async (thisGeneration: number) => {
    let checked = 0
    for (const { block } of proseBlocks(editor.state.doc)) {
      if (issuesOfBlocks.has(block) || block.content.size === 0) continue
      const issues = await lintBlock(block, text => client.lint(owner, { block: text, ...rules }))
      if (issues) issuesOfBlocks.set(block, issues)
      if (thisGeneration !== generation) return
      if (++checked % BLOCKS_PER_REPORT === 0) show()
    }
    show()
    onStatus('ready')
  }
  const fail = (thisGeneration: number) => {
    if (thisGeneration !== generation) return
    hide()
    onStatus('error')
  }
  const abandon = () => {
    clearTimeout(timer)
    client.cancel(owner)
    return ++generation
  }
  const schedule = () => {
    const thisGeneration = abandon()
    onStatus('checking')
    timer = setTimeout(() => {
      if (editor.isDestroyed) return
      if (editor.view.composing) schedule()
      else run(thisGeneration).catch(() => fail(thisGeneration))
    }, REST_MS)
  }
  const onTransaction = ({ transaction, appendedTransactions }: EditorEvents['transaction']) => {
    if ([transaction, ...appendedTransactions].some(({ docChanged }) => docChanged)) schedule()
  }

  editor.on('transaction', onTransaction)
  schedule()
  return () => {
    editor.off('transaction', onTransaction)
    abandon()
    hide()
  }
}

type LintText = (text: GrammarRequest['block']) => Promise<readonly GrammarIssue[] | null>

/** Checks the text with the labels of mentions. Issues inside mentions, links and code are ignored. */
async function lintBlock(block: Node, lint: LintText) {
  const { text, rangeOf } = mapTextblockOffsets({ block, position: -1 })
  const issues = await lint({ text, heading: /heading/i.test(block.type.name) })
  const written = blockText(block)
  return issues
    ?.map(issue => ({ ...issue, ...rangeOf(issue.from, issue.to) }))
    .filter(({ from, to, source }) => to > from && written.slice(from, to) === source)
    .filter(({ from, to }) => isProse(block, from, to))
}

/** The attribute is relative to its block, so edits before the block don't redraw the underline. */
const markOf = (issue: GrammarIssue, block: Node, start: number) =>
  Decoration.inline(
    start + issue.from,
    start + issue.to,
    { class: 'harper-issue', 'data-harper-issue': keyOf(issue) },
    { issue, block },
  )

export function findGrammarIssueAt(editor: Editor, position: number): PlacedIssue | undefined {
  const [mark] = grammarMarks.getState(editor.state)?.find(position, position) ?? []
  if (!mark) return undefined
  const { issue, block } = mark.spec as { issue: GrammarIssue; block: Node }
  return {
    ...issue,
    from: mark.from,
    to: mark.to,
    block,
    blockPosition: mark.from - issue.from - 1,
  }
}

export function dismissGrammarIssue(editor: Editor, issue: PlacedIssue): void {
  const key = keyOf(issue, issue.blockPosition + 1)
  dismissed.set(issue.block, new Set(dismissed.get(issue.block)).add(key))
  const marks = grammarMarks.getState(editor.state)?.find() ?? []
  const others = marks.filter(({ spec }) => spec.block !== issue.block || keyOf(spec.issue) !== key)
  showMarks(editor.view, grammarMarks, others)
}

/** Does nothing once the paragraph has changed since it was checked. */
export function applyGrammarSuggestion(
  editor: Editor,
  issue: PlacedIssue,
  { kind, text }: GrammarSuggestion,
): boolean {
  if (editor.isDestroyed || !editor.isEditable) return false
  const { doc } = editor.state
  if (issue.to > doc.content.size || doc.nodeAt(issue.blockPosition) !== issue.block) return false
  if (kind === 'insertAfter') replaceText(editor, issue.to, '', text)
  else replaceText(editor, issue.from, issue.source, kind === 'remove' ? '' : text)
  return true
}
