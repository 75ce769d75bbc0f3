import { type Attrs, Fragment, type Node, type Schema } from '@tiptap/pm/model'
import { type Mappable, Step, StepResult, type Transform } from '@tiptap/pm/transform'
import type { PlacedNode } from './selected-blocks'

/** New values, by the position of their block. */
type Changes = ReadonlyMap<number, Attrs>

/**
 * Sets attributes of any number of blocks in one step. A step for each copies the list of all blocks each
 * time: to paste or to align a whole novel would take seconds.
 */
export function setBlockAttributes(transform: Transform, changes: Changes): void {
  if (changes.size > 0) transform.step(new BlockAttributesStep(changes))
}

/** The same values for all of these blocks. */
export const setOnBlocks = (transform: Transform, blocks: readonly PlacedNode[], values: Attrs) =>
  setBlockAttributes(transform, new Map(blocks.map(({ position }) => [position, values])))

class BlockAttributesStep extends Step {
  /** From the first of the blocks into the last. */
  readonly from: number
  readonly to: number

  constructor(private readonly changes: Changes) {
    super()
    const positions = [...changes.keys()].sort((a, b) => a - b)
    this.from = positions[0]!
    this.to = positions.at(-1)! + 1
  }

  apply(doc: Node): StepResult {
    return StepResult.ok(doc.copy(this.changeWithin(doc.content, 0)))
  }

  invert(doc: Node): Step {
    const before = new Map<number, Attrs>()
    doc.nodesBetween(this.from, this.to, ({ attrs, isTextblock }, position) => {
      const names = Object.keys(this.changes.get(position) ?? {})
      if (names.length > 0) {
        before.set(position, Object.fromEntries(names.map(name => [name, attrs[name]])))
      }
      return !isTextblock
    })
    return new BlockAttributesStep(before)
  }

  map(mapping: Mappable): Step | null {
    const moved = [...this.changes].flatMap(([position, values]) => {
      const { pos, deletedAfter } = mapping.mapResult(position, 1)
      return deletedAfter ? [] : [[pos, values] as const]
    })
    return moved.length > 0 ? new BlockAttributesStep(new Map(moved)) : null
  }

  toJSON() {
    return { stepType: 'blockAttributes', changes: [...this.changes] }
  }

  static override fromJSON(_schema: Schema, { changes }: { changes: [number, Attrs][] }): Step {
    return new BlockAttributesStep(new Map(changes))
  }

  private changeWithin(content: Fragment, start: number): Fragment {
    const blocks: Node[] = []
    content.forEach((block, offset) => void blocks.push(this.change(block, start + offset)))
    return Fragment.from(blocks)
  }

  /** Unchanged blocks keep their node object, so ProseMirror does not redraw them. */
  private change(block: Node, position: number): Node {
    if (position >= this.to || position + block.nodeSize <= this.from) return block
    const holdsBlocks = !block.isTextblock && !block.isLeaf
    const inner = holdsBlocks ? this.changeWithin(block.content, position + 1) : block.content
    const values = this.changes.get(position)
    if (values) return block.type.create({ ...block.attrs, ...values }, inner, block.marks)
    return inner.eq(block.content) ? block : block.copy(inner)
  }
}

Step.jsonID('blockAttributes', BlockAttributesStep)
