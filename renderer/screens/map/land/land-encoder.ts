import type { LandImages } from '../state/map-state'
import { type Land, TILE_SIDE } from './land'
import { joinStrips, type PixelFormat, type PngStrip, splitStrips } from './png-strips'
import type { EncodedRow, RowRequest } from './row-encoder.worker'

type Tiles = Land['tiles']
type Row = { readonly tiles: Tiles; readonly strips: EncodedRow }

/** Each data URL in pieces. Those of untouched land are the same strings as before. */
export type LandImagePieces = Readonly<Record<keyof LandImages, readonly string[]>>

/** Turns the land of one map into the two PNG images that are stored. */
export class LandEncoder {
  private rows: readonly Row[] = []

  /** Keeps the strips of the images that the land was loaded from, if this encoder made them. */
  startFrom(land: Land, { landMask, landColorMap }: LandImages): void {
    const [alpha, rgba] = [
      splitStrips(landMask ?? '', land, 'alpha'),
      splitStrips(landColorMap ?? '', land, 'rgba'),
    ]
    if (!alpha || !rgba) return
    this.rows = rowsOf(land).map((tiles, at) => ({
      tiles,
      strips: { alpha: alpha[at]!, rgba: rgba[at]! },
    }))
  }

  /** Encodes the rows of tiles that have changed. Wait for one call before starting the next. */
  async encode(land: Land): Promise<LandImagePieces> {
    const rows: { tiles: Tiles; strips: EncodedRow | Promise<EncodedRow> }[] = []
    for (const [at, tiles] of rowsOf(land).entries()) {
      const height = Math.min(TILE_SIDE, land.height - at * TILE_SIDE)
      // A new map has many rows of open sea.
      const known = [this.rows[at], height === TILE_SIDE ? rows[at - 1] : undefined]
      const same = known.find(row => row && isSameRow(row.tiles, tiles))
      const encode = () => lanes[at % lanes.length]!.encode(tiles, land.width, height)
      rows.push({ tiles, strips: same?.strips ?? encode() })
    }
    this.rows = await Promise.all(
      rows.map(async ({ tiles, strips }) => ({ tiles, strips: await strips })),
    )
    const piecesOf = (format: PixelFormat) =>
      joinStrips(
        land,
        format,
        this.rows.map((row): PngStrip => row.strips[format]),
      )
    return { landMask: piecesOf('alpha'), landColorMap: piecesOf('rgba') }
  }
}

const isSameRow = (a: Tiles, b: Tiles) => a.every((tile, column) => tile === b[column])

function rowsOf({ width, height, tiles }: Land): Tiles[] {
  const columns = Math.ceil(width / TILE_SIDE)
  return Array.from({ length: Math.ceil(height / TILE_SIDE) }, (_, row) =>
    Array.from({ length: columns }, (_, column) => tiles[row * columns + column]),
  )
}

/** A worker that encodes one row at a time. */
class RowEncoder {
  private worker: Worker | undefined
  private queue: Promise<unknown> = Promise.resolve()

  encode(tiles: Tiles, width: number, height: number): Promise<EncodedRow> {
    const row = this.queue.then(async () => {
      const images = tiles.flatMap((tile, column) =>
        tile ? createImageBitmap(tile).then(image => ({ x: column * TILE_SIDE, image })) : [],
      )
      return this.ask({ width, height, tiles: await Promise.all(images) })
    })
    this.queue = row.catch(() => {})
    return row
  }

  private ask(request: RowRequest): Promise<EncodedRow> {
    const worker = this.worker ?? startWorker()
    this.worker = worker
    return new Promise((resolve, reject) => {
      worker.onmessage = ({ data }) => (data instanceof Error ? reject(data) : resolve(data))
      worker.onerror = () => {
        this.worker = undefined
        reject(new Error('The land could not be encoded'))
      }
      worker.postMessage(request, { transfer: request.tiles.map(({ image }) => image) })
    })
  }
}

const startWorker = () =>
  new Worker(new URL('./row-encoder.worker.ts', import.meta.url), { type: 'module' })

/** Kept for the next stroke: workers that have just started are several times slower. */
const lanes = Array.from({ length: 3 }, () => new RowEncoder())
