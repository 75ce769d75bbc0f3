import type { Node, Slice } from '@tiptap/pm/model'
import { type Mappable, ReplaceStep, StepResult } from '@tiptap/pm/transform'

/**
 * Replaces a range only if its content is still the same as when the step was created. Undo would map a plain
 * `ReplaceStep` over text that came from the other pane since, and delete that text.
 */
export class GuardedReplaceStep extends ReplaceStep {
  private constructor(
    { from, to, slice }: ReplaceStep,
    private readonly expected: Slice,
  ) {
    super(from, to, slice)
  }

  static of(step: ReplaceStep, doc: Node): GuardedReplaceStep {
    return new GuardedReplaceStep(step, doc.slice(step.from, step.to))
  }

  override apply(doc: Node): StepResult {
    const isUntouched = doc.slice(this.from, this.to).eq(this.expected)
    return isUntouched ? super.apply(doc) : StepResult.fail('The range was changed since')
  }

  override invert(doc: Node): GuardedReplaceStep {
    return new GuardedReplaceStep(super.invert(doc), this.slice)
  }

  override map(mapping: Mappable): GuardedReplaceStep | null {
    const mapped = super.map(mapping)
    return mapped && new GuardedReplaceStep(mapped, this.expected)
  }

  override merge(): null {
    return null
  }
}
