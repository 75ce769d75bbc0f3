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
    const rows: Row[] = []
    for (const [at, tiles] of rowsOf(land).entries()) {
      const height = Math.min(TILE_SIDE, land.height - at * TILE_SIDE)
      // A new map has many rows of open sea.
      const known = [this.rows[at], height === TILE_SIDE ? rows[at - 1] : undefined]
      const same = known.find(row => row && isSameRow(row.tiles, tiles))
      const strips = same?.strips ?? (await encodeRow(tiles, land.width, height))
      rows.push({ tiles, strips })
    }
    this.rows = rows
    const piecesOf = (format: PixelFormat) =>
      joinStrips(
        land,
        format,
        rows.map((row): PngStrip => row.strips[format]),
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

/** Kept for the next stroke: a worker that has just started is several times slower. */
let worker: Worker | undefined
let queue: Promise<unknown> = Promise.resolve()

function encodeRow(tiles: Tiles, width: number, height: number): Promise<EncodedRow> {
  const images = tiles.flatMap((tile, column) =>
    tile ? createImageBitmap(tile).then(image => ({ x: column * TILE_SIDE, image })) : [],
  )
  const row = Promise.all([Promise.all(images), queue]).then(([tiles]) =>
    askWorker({ width, height, tiles }),
  )
  queue = row.catch(() => {})
  return row
}

function askWorker(request: RowRequest): Promise<EncodedRow> {
  worker ??= new Worker(new URL('./row-encoder.worker.ts', import.meta.url), { type: 'module' })
  const asked = worker
  return new Promise((resolve, reject) => {
    asked.onmessage = ({ data }) => (data instanceof Error ? reject(data) : resolve(data))
    asked.onerror = () => {
      worker = undefined
      reject(new Error('The land could not be encoded'))
    }
    asked.postMessage(request, { transfer: request.tiles.map(({ image }) => image) })
  })
}
