import { extract } from 'tar'

/** At one go: many files at a time take five times as long, and are still being written after a failure. */
function unpack(archive: string, folder: string, pathInArchive: string): void {
  extract({ file: archive, cwd: folder, strict: true, sync: true }, [pathInArchive])
}

export const unpackWork = { unpack }
