import '@pages/foundation/data/window-api'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import sharp from 'sharp'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, compare } from './lib/compare'

const SIZE = 30_000_000

/**
 * A page has 30 MB written to a file and gets as many from another one, over writing and reading them
 * without a page.
 */
export default {
  limit: 10,
  async measure() {
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-pictures-'))
    const picture = join(folder, 'picture.png')
    const bytes = await writePicture(picture)
    const program = await launchProgram({
      environment: {
        LARKSPINE_E2E_IMAGE_DIALOG_PATHS: picture,
        LARKSPINE_E2E_SAVE_DIALOG_PATH: join(folder, 'written'),
      },
    })
    try {
      const page = await program.mainPage()
      const imageId = await page.evaluate(async () => {
        const { id } = await window.api.createProject(null)
        const [image] = await window.api.openImageDialog(id)
        return image!.id
      })
      return await compare({
        rounds: 9,
        baseline: async () => {
          await writeFileAtomic(join(folder, 'written'), bytes)
          await readFile(picture)
        },
        subject: () => page.evaluate(sendThereAndBack, { imageId, size: SIZE }),
      })
    } finally {
      await program.dispose()
      rmSync(folder, { recursive: true })
    }
  },
} satisfies Benchmark

/** What follows the end of a PNG is no part of the picture, but of its file. */
async function writePicture(path: string): Promise<Uint8Array> {
  const dot = sharp({ create: { width: 1, height: 1, channels: 3, background: '#789' } })
  const bytes = new Uint8Array(SIZE)
  bytes.set(await dot.png().toBuffer())
  writeFileSync(path, bytes)
  return bytes
}

/** Runs in the page. */
async function sendThereAndBack({ imageId, size }: { imageId: number; size: number }) {
  await window.api.saveExportFile({
    kind: 'html',
    fileName: 'Written',
    contents: new Uint8Array(size),
  })
  const { length } = await window.api.readImageData(imageId)
  if (length !== size) throw new Error(`${size} bytes were sent back as ${length}`)
}
