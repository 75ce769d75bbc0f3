/*
 * Stores the screencast pictures of a page as JPEG files in a temporary folder, and turns them
 * into a video with ffmpeg or into WebP stills with sharp. Frames keep their real time; the film
 * clock translates it only when a film or its length is asked for. The order is `start`, `stop`,
 * then films and stills, and `dispose` last, as it deletes the pictures. Films, stills and
 * `seconds` need at least one frame.
 */
import { execFile } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { CDPSession } from 'playwright-core'
import sharp from 'sharp'
import type { FilmClock } from './hand'

export type Size = { readonly width: number; readonly height: number }
type Frame = { readonly file: string; readonly time: number }

const run = promisify(execFile)

/** How long the last picture stands. */
const END_SECONDS = 1.2

/** Keeps what a page shows from `start` to `stop`, and makes films and stills of it. */
export class Camera {
  private readonly folder = mkdtempSync(join(tmpdir(), 'larkspine-film-'))
  private readonly frames: Frame[] = []

  constructor(
    private readonly devtools: CDPSession,
    private readonly size: Size,
    private readonly clock: FilmClock,
  ) {
    // Files are numbered by arrival, which is also the order of `frames`.
    devtools.on('Page.screencastFrame', ({ data, metadata, sessionId }) => {
      const file = join(this.folder, `${this.frames.length}.jpg`)
      writeFileSync(file, data, 'base64')
      // Seconds since 1970, the same scale as the clock's marks; `at` could not place the frame
      // otherwise.
      this.frames.push({ file, time: metadata.timestamp ?? Date.now() / 1000 })
      // The browser holds back further frames until earlier ones are acknowledged. A failed
      // answer, as when the session has closed, is ignored.
      devtools.send('Page.screencastFrameAck', { sessionId }).catch(() => {})
    })
  }

  async start() {
    const { width: maxWidth, height: maxHeight } = this.size
    const options = { format: 'jpeg', quality: 92, maxWidth, maxHeight } as const
    await this.devtools.send('Page.startScreencast', options)
  }

  stop = () => this.devtools.send('Page.stopScreencast')

  /**
   * Infinity lies past every mark, so the clock answers with its last one. The extra time of the
   * last picture is not counted.
   */
  get seconds() {
    return this.clock.at(Number.POSITIVE_INFINITY) - this.clock.at(this.frames[0]!.time)
  }

  firstStill = (target: string) => this.still(this.frames[0]!, target)
  lastStill = (target: string) => this.still(this.frames.at(-1)!, target)

  private still({ file }: Frame, target: string) {
    const { width, height } = this.size
    return sharp(file).resize(width, height).webp({ quality: 80, effort: 6 }).toFile(target)
  }

  /** `.mp4` or `.webm`. Browsers send a frame when something has changed, so each stands until the next. */
  async film(target: string) {
    const list = join(this.folder, 'list.txt')
    const last = this.frames.at(-1)!
    const times = this.frames.map(({ time }) => this.clock.at(time))
    const lines = this.frames.flatMap(({ file }, index) => {
      const time = times[index]!
      const next = times[index + 1] ?? time + END_SECONDS
      // Frames at 2 and 2.5 film seconds give `duration 0.5000`. Two at the same film time still
      // get 0.001, so no duration is zero.
      return [`file '${file}'`, `duration ${Math.max(0.001, next - time).toFixed(4)}`]
    })
    // The last file is named twice because ffmpeg's concat list may otherwise not honour the final
    // duration.
    writeFileSync(list, [...lines, `file '${last.file}'`].join('\n'))
    const { width, height } = this.size
    // `fps=24` turns the uneven durations into a steady rate by repeating or dropping pictures.
    const picture = `fps=24,scale=${width}:${height},format=yuv420p`
    // For VP9, a bitrate of 0 leaves the quality to `crf` alone. `+faststart` puts the MP4 index
    // first, so playback can begin before the whole file has loaded.
    const codec = target.endsWith('.webm')
      ? ['-c:v', 'libvpx-vp9', '-crf', '38', '-b:v', '0', '-row-mt', '1']
      : ['-c:v', 'libx264', '-preset', 'slow', '-crf', '28', '-movflags', '+faststart']
    // `-safe 0` is needed because the list holds absolute paths.
    const source = ['-f', 'concat', '-safe', '0', '-i', list]
    await run('ffmpeg', ['-y', '-loglevel', 'error', ...source, '-vf', picture, ...codec, target])
  }

  dispose = () => rmSync(this.folder, { recursive: true, force: true })
}
