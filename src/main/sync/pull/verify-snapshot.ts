/*
 * Checks a snapshot's files against the size and SHA-256 that its manifest lists, stopping at the
 * first that fails. Each file passes from cheap tests to the costly hash, and signatures of
 * matching files are remembered across calls.
 */
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { hashFile } from '@main/storage/media-files'
import { signatureOf } from '../common/file-signature'
import { snapshotsDirOf } from '../common/folder-layout'
import { databaseFilesOf, type SnapshotManifest } from '../format/manifest'
import { locateBlobs } from '../media/find-blobs'

/** The signature that each file had when it last matched a hash. Pulls would else hash it every minute. */
const verifiedFiles = new Map<string, string>()

/** Whether every file that the manifest names has arrived intact. */
export async function verifySnapshot(
  deviceDir: string,
  manifest: SnapshotManifest,
  localHashes: ReadonlySet<string>,
): Promise<boolean> {
  for (const file of databaseFilesOf(manifest.database)) {
    if (!(await anyMatches([join(snapshotsDirOf(deviceDir), file.file)], file))) return false
  }
  const blobsFor = await locateBlobs(deviceDir, manifest)
  // Content this computer already holds needs no copy there; otherwise one intact copy among the
  // paths is enough.
  for (const file of manifest.media) {
    if (!localHashes.has(file.sha256) && !(await anyMatches(blobsFor(file), file))) return false
  }
  return true
}

type Listed = { readonly sha256: string; readonly size: number }

async function anyMatches(paths: readonly string[], listed: Listed): Promise<boolean> {
  // A path that cannot be read counts as no match, so the next is still tried.
  for (const path of paths) if (await matches(path, listed).catch(() => false)) return true
  return false
}

async function matches(path: string, { sha256, size }: Listed): Promise<boolean> {
  const facts = await stat(path)
  if (!facts.isFile() || facts.size !== size) return false
  const key = `${path}\n${sha256}`
  if (verifiedFiles.get(key) === signatureOf(facts)) return true
  if ((await hashFile(path)) !== sha256) return false
  // The signature predates the hashing, so a file whose signature changed meanwhile is hashed
  // again next time.
  verifiedFiles.set(key, signatureOf(facts))
  return true
}
