import { rm } from 'node:fs/promises'
import {
  faceFilePath,
  readCustomFontsForChange,
  withCustomFontsMutation,
  writeCustomFonts,
} from './font-store'

export const removeCustomFont = (id: string): Promise<void> =>
  withCustomFontsMutation(async () => {
    const fonts = await readCustomFontsForChange()
    const removed = fonts.find(font => font.id === id)
    if (!removed) return
    // The list first: if it can't be written, the family still has its files.
    await writeCustomFonts(fonts.filter(font => font !== removed))
    await Promise.allSettled(removed.faces.map(face => rm(faceFilePath(face.filePath))))
  })
