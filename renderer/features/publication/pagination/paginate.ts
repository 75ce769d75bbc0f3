import type { PublicationBlock } from '../blocks/publication-blocks'
import { type LayoutCheckpoint, PublicationPageLayouter } from './page-layouter'
import type { PaginationContext, PublicationPage } from './page-records'
import { placeBlock } from './place-block'

/** Yields to the event loop after this time. */
const SLICE_MS = 8

export type PaginationResult = {
  readonly key: string
  readonly blocks: readonly PublicationBlock[]
  /** One after each block. */
  readonly checkpoints: readonly LayoutCheckpoint[]
  readonly pages: readonly PublicationPage[]
}

export type PaginationRun = {
  /** With the same settings, the run resumes after the last block that is unchanged. */
  readonly previous?: PaginationResult
  readonly signal?: AbortSignal
}

/** Rejects with the signal's reason when it is aborted. */
export async function paginatePublicationBlocks(
  blocks: readonly PublicationBlock[],
  context: PaginationContext,
  { previous, signal }: PaginationRun = {},
): Promise<PaginationResult> {
  const key = keyOf(context)
  const layouter = new PublicationPageLayouter(context.contentHeight)
  const checkpoints =
    previous?.key === key
      ? previous.checkpoints.slice(0, countUnchanged(blocks, previous.blocks))
      : []
  const resumeAt = checkpoints.at(-1)
  if (previous && resumeAt) layouter.restore(previous.pages, resumeAt)
  let sliceStart = performance.now()
  for (let index = checkpoints.length; index < blocks.length; index += 1) {
    signal?.throwIfAborted()
    placeBlock(layouter, blocks[index]!, context)
    checkpoints.push(layouter.checkpoint())
    if (performance.now() - sliceStart < SLICE_MS) continue
    await nextTask()
    sliceStart = performance.now()
  }
  signal?.throwIfAborted()
  return { key, blocks, checkpoints, pages: layouter.result }
}

const keyOf = (context: PaginationContext) =>
  JSON.stringify([
    context.style,
    context.contentWidth,
    context.contentHeight,
    context.language,
    [...context.imageSizes],
    [...context.sectionStartRules],
    context.measurerVersion,
  ])

function countUnchanged(
  blocks: readonly PublicationBlock[],
  before: readonly PublicationBlock[],
): number {
  const firstChanged = blocks.findIndex((block, index) => block !== before[index])
  return firstChanged < 0 ? blocks.length : firstChanged
}

/** Yields by a message channel: nested timers are throttled to 4 ms, and to a second in a hidden window. */
const nextTask = () =>
  new Promise<void>(resolve => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(null)
  })
