import { type Box, touches } from '../../graphs/box'

const CELL = 320

/** The boxes that are taken, in a grid: a card is tested only against its neighbours. */
export function createObstacles() {
  const cells = new Map<number, Box[]>()
  const cellsOf = ({ left, top, right, bottom }: Box) => {
    const keys: number[] = []
    for (let x = Math.floor(left / CELL); x * CELL <= right; x += 1) {
      // Cells that share a key are only tested together.
      for (let y = Math.floor(top / CELL); y * CELL <= bottom; y += 1) keys.push(x * 4096 + y)
    }
    return keys
  }
  const blockerOf = (box: Box) => {
    for (const key of cellsOf(box)) {
      const blocker = cells.get(key)?.find(other => touches(box, other))
      if (blocker) return blocker
    }
    return undefined
  }
  return {
    add(box: Box): void {
      for (const key of cellsOf(box)) {
        const cell = cells.get(key)
        if (cell) cell.push(box)
        else cells.set(key, [box])
      }
    },
    blockerOf,
    isFree: (box: Box) => !blockerOf(box),
  }
}

export type Obstacles = ReturnType<typeof createObstacles>
