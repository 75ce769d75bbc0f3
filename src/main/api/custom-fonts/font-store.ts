import { readFile, rename } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { createSerialQueue } from '@main/storage/serial-queue'
import { debugLogger } from '@main/utils/logger'
import { CUSTOM_FONT_FILE_EXTENSIONS, type CustomFont } from '@shared/typography/custom-fonts'
import { parseJson } from '@shared/utils/parse-json'
import { z } from 'zod'

const fontListSchema = z.array(
  z.object({
    id: z.string(),
    family: z.string(),
    category: z.enum(['sans-serif', 'serif', 'monospace']),
    createdAt: z.number(),
    faces: z.array(
      z.object({
        id: z.string(),
        weight: z.number(),
        maxWeight: z.number().optional(),
        style: z.enum(['italic', 'normal']),
        fileName: z.string(),
        filePath: z.string(),
        format: z.enum(CUSTOM_FONT_FILE_EXTENSIONS),
      }),
    ),
  }),
)

let folder: string | null = null

export function initializeCustomFontsRuntime(userDataFolder: string): void {
  folder = join(userDataFolder, 'custom-fonts')
}

export function getCustomFontsDirPath(): string {
  if (!folder) throw new Error('Custom fonts runtime has not been initialized')
  return folder
}

const listPath = () => join(getCustomFontsDirPath(), 'custom-fonts.json')

/** Only the name of a stored path counts: the folder may have moved, and nothing outside it is ours. */
export const faceFilePath = (storedPath: string) =>
  join(getCustomFontsDirPath(), basename(storedPath))

/** Null when the list is damaged. Only a missing list is empty; a read error is thrown. */
async function readList(): Promise<CustomFont[] | null> {
  try {
    return fontListSchema.safeParse(parseJson(await readFile(listPath(), 'utf8'))).data ?? null
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return []
    throw error
  }
}

export async function readCustomFonts(): Promise<CustomFont[]> {
  const fonts = await readList()
  if (!fonts) throw new Error('The list of custom fonts is damaged. Add your fonts again.')
  return fonts
}

/** Sets a damaged list aside, so that the change doesn't overwrite what could still be recovered. */
export async function readCustomFontsForChange(): Promise<CustomFont[]> {
  const fonts = await readList()
  if (fonts) return fonts
  const keptAs = `${listPath()}.damaged-${Date.now()}`
  await rename(listPath(), keptAs)
  debugLogger.file('warn', 'The list of custom fonts was damaged and has been set aside', {
    keptAs,
  })
  return []
}

export const writeCustomFonts = (fonts: readonly CustomFont[]) =>
  writeFileAtomic(listPath(), JSON.stringify(fonts, null, 2))

export const withCustomFontsMutation = createSerialQueue()
