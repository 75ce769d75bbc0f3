/** A file that was chosen or dropped, with its place in a dropped folder. */
export type ChosenFile = { readonly file: File; readonly path: string }

export const withoutFolder = (file: File): ChosenFile => ({ file, path: file.name })

/** Must be called while the event is handled; later, its files are gone. */
export async function readDroppedFiles({ items }: DataTransfer): Promise<ChosenFile[]> {
  const entries = [...items].map(item => item.webkitGetAsEntry()).filter(entry => entry !== null)
  return (await Promise.all(entries.map(readEntry))).flat()
}

/** What programs keep in their folders for themselves. */
const OF_PROGRAMS = /^\.|\.json$/i

async function readEntry(entry: FileSystemEntry): Promise<ChosenFile[]> {
  if (entry.isFile) {
    const file = await new Promise<File>((resolve, reject) =>
      (entry as FileSystemFileEntry).file(resolve, reject),
    )
    return [{ file, path: entry.fullPath }]
  }
  const reader = (entry as FileSystemDirectoryEntry).createReader()
  const files: ChosenFile[] = []
  for (;;) {
    // at most a hundred at a time
    const entries = await new Promise<FileSystemEntry[]>((resolve, reject) =>
      reader.readEntries(resolve, reject),
    )
    if (entries.length === 0) return files
    const own = entries.filter(({ name }) => !OF_PROGRAMS.test(name))
    files.push(...(await Promise.all(own.map(readEntry))).flat())
  }
}
