/** A stored document cut at its top-level blocks. Joined again, it is the same text to the byte. */
export type SplitDocument = {
  /** Up to and including the bracket that opens the root's content. */
  readonly prefix: string
  readonly blocks: readonly string[]
  /** From the bracket that closes it. */
  readonly suffix: string
}

/** Each block text with the first position at which it stands. */
export type BlockPositions = ReadonlyMap<string, number>

/**
 * Finds the blocks by their brackets alone: parsing and writing the JSON again could change bytes
 * that a revision's hash covers. Null for a text that is no document.
 */
export function splitDocument(text: string): SplitDocument | null {
  if (!text.startsWith('{')) return null
  const blocks: string[] = []
  let depth = 0
  let lastString = ''
  let isContentNext = false
  let contentStart = -1
  let contentEnd = -1
  let blockStart = -1

  for (let index = 0; index < text.length; index += 1) {
    switch (text[index]) {
      case '"': {
        const end = endOfString(text, index)
        if (end < 0) return null
        if (depth === 1) lastString = text.slice(index + 1, end)
        index = end
        break
      }
      case ':':
        if (depth === 1) isContentNext = contentStart < 0 && lastString === 'content'
        break
      case '[':
      case '{':
        if (depth === 1) {
          const isContent = isContentNext && text[index] === '['
          if (isContent) contentStart = blockStart = index + 1
          isContentNext = false
        }
        depth += 1
        break
      case ']':
      case '}':
        depth -= 1
        if (depth < 0) return null
        if (depth === 1 && contentStart >= 0 && contentEnd < 0) {
          contentEnd = index
          const last = text.slice(blockStart, index)
          if (blocks.length > 0 || last.trim()) blocks.push(last)
        }
        break
      case ',':
        if (depth === 2 && contentStart >= 0 && contentEnd < 0) {
          blocks.push(text.slice(blockStart, index))
          blockStart = index + 1
        }
    }
  }
  if (depth !== 0 || contentEnd < 0) return null
  // Spaces in an empty list belong to no block, and still to the text.
  const suffixStart = blocks.length > 0 ? contentEnd : contentStart
  return { prefix: text.slice(0, contentStart), blocks, suffix: text.slice(suffixStart) }
}

export function joinDocument({ prefix, blocks, suffix }: SplitDocument): string {
  return prefix + blocks.join(',') + suffix
}

/** Whether a document joins to exactly this text, without a second copy of a whole chapter. */
export function isSplitOf({ prefix, blocks, suffix }: SplitDocument, text: string): boolean {
  let end = 0
  const isNext = (part: string) => {
    const start = end
    end += part.length
    return text.slice(start, end) === part
  }
  return (
    isNext(prefix) &&
    blocks.every((block, index) => (index === 0 || isNext(',')) && isNext(block)) &&
    isNext(suffix) &&
    end === text.length
  )
}

export function blockPositions({ blocks }: SplitDocument): BlockPositions {
  const positions = new Map<string, number>()
  blocks.forEach((block, index) => {
    if (!positions.has(block)) positions.set(block, index)
  })
  return positions
}

/** The position of the closing quote, or -1. */
function endOfString(text: string, start: number): number {
  let end = text.indexOf('"', start + 1)
  while (end > 0 && isEscaped(text, end)) end = text.indexOf('"', end + 1)
  return end
}

function isEscaped(text: string, index: number): boolean {
  let first = index
  while (text[first - 1] === '\\') first -= 1
  return (index - first) % 2 === 1
}
