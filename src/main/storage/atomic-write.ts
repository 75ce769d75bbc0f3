import { randomUUID } from 'node:crypto'
import {
  closeSync,
  fsyncSync,
  mkdirSync,
  openSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { mkdir, open, rename, rm, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { cutToBytes } from '@shared/storage/file-name'
import { retryFilesystemOperation } from './filesystem-retry'

const temporaryNameFor = (target: string) =>
  join(dirname(target), `.${cutToBytes(basename(target), 100)}.${randomUUID()}.tmp`)

/** An iterable is read from its start again when the disk has to be asked twice. */
export type FileContent = string | Uint8Array | readonly Uint8Array[] | AsyncIterable<string>

/** Whoever reads the file sees all of the old one or all of the new one, after a crash as well. */
export async function writeFileAtomic(target: string, content: FileContent): Promise<void> {
  await retryFilesystemOperation(() => replaceFile(target, content))
}

async function replaceFile(target: string, content: FileContent): Promise<void> {
  await mkdir(dirname(target), { recursive: true })
  const temporary = temporaryNameFor(target)
  try {
    const file = await open(temporary, 'wx')
    try {
      await writeFile(file, content)
      await file.sync()
    } finally {
      await file.close()
    }
    await rename(temporary, target)
  } catch (error) {
    await rm(temporary, { force: true })
    throw error
  }
}

/** The same for writes that must be done before the process ends; it does not retry. */
export function writeFileAtomicSync(target: string, content: string | Uint8Array): void {
  mkdirSync(dirname(target), { recursive: true })
  const temporary = temporaryNameFor(target)
  try {
    const file = openSync(temporary, 'wx')
    try {
      writeFileSync(file, content)
      fsyncSync(file)
    } finally {
      closeSync(file)
    }
    renameSync(temporary, target)
  } catch (error) {
    rmSync(temporary, { force: true })
    throw error
  }
}
