import { Fragment, type Node } from '@tiptap/pm/model'
import { TextSelection, type Transaction } from '@tiptap/pm/state'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { marksOfWords } from '../extensions/blocks/marks-of-words'
import { differenceStep } from '../extensions/program-edit'
import { GuardedReplaceStep } from './guarded-replace-step'

const MOST_STEPS = 100

export type Replacement = DocumentRange & { readonly text: string }

/**
 * Replaces all matches, given in document order. Each gets a step of its own, so that undo keeps what the other pane
 * has written between them since. Thousands of matches share one step, since all decorations are mapped through each.
 * Undo skips such a step if the other pane has written since.
 */
export function replaceMatches(transaction: Transaction, matches: readonly Replacement[]): void {
  const { selection } = transaction
  const perStep = Math.ceil(matches.length / MOST_STEPS)
  for (let end = matches.length; end > 0; end -= perStep) {
    const { doc } = transaction
    const some = matches.slice(Math.max(0, end - perStep), end)
    const step = differenceStep(doc, rewrite(doc, -1, some))
    if (step) transaction.step(GuardedReplaceStep.of(step, doc))
  }
  if (!transaction.docChanged) return
  // a caret inside a match moves after the replacement
  const before = matches.filter(({ from }) => from < selection.head)
  const grown = before.reduce((sum, { from, to, text }) => sum + text.length - (to - from), 0)
  const caret = transaction.doc.resolve(Math.max(selection.head, before.at(-1)?.to ?? 0) + grown)
  transaction.setSelection(TextSelection.near(caret))
}

/** Returns the node with its matches replaced. Nodes without one keep their identity, so they are not redrawn. */
function rewrite(node: Node, position: number, matches: readonly Replacement[]): Node {
  if (matches.length === 0) return node
  const start = position + 1
  if (node.isTextblock) return rewriteText(node, start, matches)
  const children: Node[] = []
  let next = 0
  node.forEach((child, offset) => {
    const childStart = start + offset
    const first = next
    while (next < matches.length && matches[next]!.from < childStart + child.nodeSize) next += 1
    children.push(rewrite(child, childStart, matches.slice(first, next)))
  })
  return node.copy(Fragment.fromArray(children))
}

function rewriteText(block: Node, start: number, matches: readonly Replacement[]): Node {
  let content = Fragment.empty
  let done = 0
  for (const { from, to, text } of matches) {
    const marks = marksOfWords(block.content.cut(from - start, to - start))
    content = content.append(block.content.cut(done, from - start))
    if (text) content = content.append(Fragment.from(block.type.schema.text(text, marks)))
    done = to - start
  }
  return block.copy(content.append(block.content.cut(done)))
}
