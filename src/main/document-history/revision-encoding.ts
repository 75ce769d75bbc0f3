import { deflateRawSync, inflateRawSync } from 'node:zlib'
import { hashString } from '@main/utils/hash'
import { isLooseNode } from '@shared/content/rich-content'
import type { documentRevisionsTable } from '@shared/db/schemas/document-history'
import {
  type BlockPositions,
  isSplitOf,
  joinDocument,
  type SplitDocument,
  splitDocument,
} from './split-document'

type RevisionRow = typeof documentRevisionsTable.$inferSelect

export type EncodedRevision = Pick<RevisionRow, 'encoding' | 'encoding_version' | 'payload'>

/** A run of the parent's blocks: where it starts and how many there are. */
type BlockRun = readonly [start: number, count: number]

/** The new document, told by the parent's: text where a block is new, a run where it isn't. */
export type BlockDelta = {
  readonly blocks: readonly (string | BlockRun)[]
  readonly prefix?: string
  readonly suffix?: string
}

/**
 * Revisions also arrive by sync. One that unfolds beyond this, by its compression or by repeating
 * blocks, would take the program down.
 */
const LARGEST_TEXT = 256 * 1024 * 1024

const unreadableDelta = () => new Error('Document revision delta could not be read')

/** What a revision records of a document's stored text: exactly that text. */
export const revisionContent = (description: string | null): string => description ?? 'null'

export function encodeRevisionCheckpoint(text: string): EncodedRevision {
  return { encoding: 'checkpoint', encoding_version: 1, payload: compress(text) }
}

export function decodeCheckpoint(row: EncodedRevision & { content_hash: string }): string {
  if (row.encoding !== 'checkpoint' || row.encoding_version !== 1) {
    throw new Error('Unsupported revision encoding')
  }
  return verifiedContent(decompress(row.payload), row.content_hash)
}

export function verifiedContent(text: string, contentHash: string): string {
  if (hashString(text) === contentHash) return text
  throw new Error('Document revision failed integrity verification')
}

/** Null when the parent and the delta would not give the text back exactly. */
export function encodeSplitDelta(
  parent: SplitDocument,
  parentPositions: BlockPositions,
  current: SplitDocument,
  currentText: string,
): Buffer | null {
  const delta: BlockDelta = {
    blocks: findRuns(parent, parentPositions, current),
    ...(current.prefix !== parent.prefix && { prefix: current.prefix }),
    ...(current.suffix !== parent.suffix && { suffix: current.suffix }),
  }
  if (!isSplitOf(applySplitBlocks(parent, delta), currentText)) return null
  return compress(JSON.stringify(delta))
}

/** The result is not verified: only the last of a chain has to match its hash. */
export function applyDeltaToSplit(parent: SplitDocument, row: EncodedRevision): SplitDocument {
  const apply = row.encoding === 'delta' && readersByVersion[row.encoding_version]
  if (!apply) throw new Error('Unsupported revision encoding')
  const delta: unknown = JSON.parse(decompress(row.payload))
  if (!isBlockDelta(delta)) throw unreadableDelta()
  return apply(parent, delta)
}

export function applySplitBlocks(parent: SplitDocument, delta: BlockDelta): SplitDocument {
  return {
    prefix: delta.prefix ?? parent.prefix,
    blocks: unfoldRuns(parent.blocks, delta.blocks),
    suffix: delta.suffix ?? parent.suffix,
  }
}

/** The first deltas held parsed nodes; read as the text that they were written back as. */
function applyNodeDelta(parent: SplitDocument, delta: BlockDelta): SplitDocument {
  const document: unknown = JSON.parse(joinDocument(parent))
  if (!isLooseNode(document) || !Array.isArray(document.content)) throw unreadableDelta()
  const frame = splitDocument(JSON.stringify({ ...document, content: [] }))
  if (!frame) throw unreadableDelta()
  const nodes = document.content.map(node => JSON.stringify(node))
  const entries = delta.blocks.map(entry => (Array.isArray(entry) ? entry : JSON.stringify(entry)))
  return { ...frame, blocks: unfoldRuns(nodes, entries) }
}

const readersByVersion: Readonly<Record<number, typeof applySplitBlocks>> = {
  1: applyNodeDelta,
  2: applySplitBlocks,
}

function findRuns(parent: SplitDocument, positions: BlockPositions, current: SplitDocument) {
  const entries: (string | BlockRun)[] = []
  let run: [start: number, count: number] | null = null
  for (const block of current.blocks) {
    if (run && parent.blocks[run[0] + run[1]] === block) {
      run[1] += 1
      continue
    }
    const start = positions.get(block)
    run = start === undefined ? null : [start, 1]
    entries.push(run ?? block)
  }
  return entries
}

function unfoldRuns(parent: readonly string[], entries: readonly unknown[]): string[] {
  const blocks: string[] = []
  let length = 0
  for (const entry of entries) {
    const unfolded = typeof entry === 'string' ? [entry] : blocksOfRun(parent, entry)
    for (const block of unfolded) {
      blocks.push(block)
      length += block.length + 1
    }
    if (length > LARGEST_TEXT) throw new Error('Document revision is too large')
  }
  return blocks
}

function blocksOfRun(parent: readonly string[], entry: unknown): readonly string[] {
  const [start, count] = Array.isArray(entry) ? entry : []
  const isInside =
    Number.isInteger(start) &&
    Number.isInteger(count) &&
    start >= 0 &&
    count >= 1 &&
    start + count <= parent.length
  if (!isInside) throw new Error('Document revision delta is out of range')
  return parent.slice(start, start + count)
}

function isBlockDelta(value: unknown): value is BlockDelta {
  return isLooseNode(value) && Array.isArray(value.blocks)
}

function compress(text: string): Buffer {
  return deflateRawSync(text, { level: 1 })
}

function decompress(payload: Buffer): string {
  return inflateRawSync(payload, { maxOutputLength: LARGEST_TEXT }).toString('utf8')
}
