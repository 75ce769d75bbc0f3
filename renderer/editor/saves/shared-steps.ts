import { type Editor, Extension } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { Step } from '@tiptap/pm/transform'
import { markUpkeep } from '../extensions/blocks/block-identity'

type Shared = {
  /** All editors of the text, this one included. */
  editors: ReadonlySet<Editor>
}

declare module '@tiptap/core' {
  interface Storage {
    sharedSteps: Shared
  }
}

const FROM_OTHER_EDITOR = 'fromOtherEditor'

const isFromOther = (transaction: Transaction) => transaction.getMeta(FROM_OTHER_EDITOR) === true

/** Passes each change on to the other editors of the text, at once. Each has an undo history of its own. */
export const SharedSteps = Extension.create<unknown, Shared>({
  name: 'sharedSteps',
  // First of all `onTransaction` handlers: another one may dispatch again, and the others would get that change first.
  priority: 2000,
  addStorage: () => ({ editors: new Set() }),
  onTransaction({ editor, transaction, appendedTransactions }) {
    const { editors } = this.storage
    if (editors.size < 2) return
    const steps = [transaction, ...appendedTransactions]
      .filter(each => !isFromOther(each))
      .flatMap(({ steps }) => steps)
    if (steps.length === 0) return
    for (const other of editors) if (other !== editor) takeSteps(other, steps)
  },
})

/** Applies steps without an `update` event: the editor in which they were made saves them. */
export function takeSteps({ schema, state: { tr }, view }: Editor, steps: readonly Step[]): void {
  // each editor has a schema of its own
  for (const step of steps) tr.step(Step.fromJSON(schema, step.toJSON()))
  // two editors that each settle the ids of one change would correct each other without end
  markUpkeep(tr).setMeta('preventUpdate', true)
  view.dispatch(tr.setMeta(FROM_OTHER_EDITOR, true))
}
