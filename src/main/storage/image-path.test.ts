/*
 * Checks which path a stored image URL may lead to, in a real temporary folder that holds a
 * workspace, a file beside it and two links. Each row of the table gives a URL and two results
 * relative to the workspace, one for reading and one for deletion, where null means refused. The
 * sync and async readers must agree on the first. Folders and shipped scenes have tests of their
 * own.
 */
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { imageProtocol, parseBuiltInImageUrl, storedImageUrl } from '@shared/images/built-in-images'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import {
  resolveBuiltInImagePath,
  resolveStoredImagePath,
  resolveStoredImagePathForDeletion,
  resolveStoredImagePathSync,
} from './image-path'

describe('stored image URLs', () => {
  // Made while the tests are collected, not in beforeAll: a row of the table below builds its URL
  // from the workspace path before any hook runs.
  const folder = mkdtempSync(join(tmpdir(), 'image-path-'))
  const workspace = join(folder, 'workspace')
  const inWorkspace = (...parts: string[]) => join(workspace, ...parts)

  beforeAll(() => {
    mkdirSync(inWorkspace('1', 'images'), { recursive: true })
    writeFileSync(inWorkspace('1', 'images', 'a b.png'), '')
    // Begins with two dots but climbs nowhere: the relative way is "..notes.png", neither ".."
    // itself nor ".." followed by a separator.
    writeFileSync(inWorkspace('..notes.png'), '')
    writeFileSync(join(folder, 'outside.png'), '')
    symlinkSync(inWorkspace('..notes.png'), inWorkspace('link.png'))
    // The link's own path lies inside the workspace, so only the comparison of real paths can turn
    // it away.
    symlinkSync(join(folder, 'outside.png'), inWorkspace('escape.png'))
  })
  afterAll(() => rmSync(folder, { recursive: true }))

  it.each<[string, string, string | null, string | null]>([
    ['a relative path', storedImageUrl('1/images/a b.png'), '1/images/a b.png', '1/images/a b.png'],
    ['a name with dots', storedImageUrl('..notes.png'), '..notes.png', '..notes.png'],
    [
      'an old absolute path',
      storedImageUrl(inWorkspace('..notes.png')),
      '..notes.png',
      '..notes.png',
    ],
    [
      'a link inside: read its target, remove the link',
      storedImageUrl('link.png'),
      '..notes.png',
      'link.png',
    ],
    ['a link that leads outside', storedImageUrl('escape.png'), null, null],
    ['a path that climbs out', storedImageUrl('../outside.png'), null, null],
    ['an absolute path outside', storedImageUrl('/etc/hostname'), null, null],
    ['a missing file', storedImageUrl('1/images/gone.png'), null, null],
    ['a broken escape', `${imageProtocol}%E0%A4%A`, null, null],
    ['a NUL', `${imageProtocol}a%00b`, null, null],
    ['nothing', imageProtocol, null, null],
    ['another scheme', 'file:///etc/hostname', null, null],
  ])('resolve %s', async (_, url, forReading, forDeletion) => {
    // A null passes through the && unchanged; a relative path becomes absolute.
    const expected = forReading && inWorkspace(forReading)
    expect(resolveStoredImagePathSync(url, workspace)).toBe(expected)
    expect(await resolveStoredImagePath(url, workspace)).toBe(expected)
    expect(resolveStoredImagePathForDeletion(url, workspace)).toBe(
      forDeletion && inWorkspace(forDeletion),
    )
  })

  it('never give a folder up for deletion', () => {
    // The root counts as inside and can be resolved for reading, so it is the check for a regular
    // file that refuses it here.
    expect(resolveStoredImagePathForDeletion(storedImageUrl('.'), workspace)).toBeNull()
    expect(resolveStoredImagePathForDeletion(storedImageUrl('1/images'), workspace)).toBeNull()
  })

  it('name the shipped scenes, which stay where they are', () => {
    expect(parseBuiltInImageUrl(`${imageProtocol}built-in%2Fcloud-dark.webp`)).toBe(
      'cloud-dark.webp',
    )
    expect(parseBuiltInImageUrl(`${imageProtocol}built-in/cloud-dark.webp`)).toBe('cloud-dark.webp')
    expect(parseBuiltInImageUrl(`${imageProtocol}built-in%2Fcloud-green.webp`)).toBeNull()
    expect(resolveBuiltInImagePath('cloud-dark.webp')).toMatch(/cloud-dark\.webp$/)
    // Joined to the folder, this would lead back to the scene found above; it is refused for its
    // separator and dots before the disk is asked.
    expect(resolveBuiltInImagePath('../clouds/cloud-dark.webp')).toBeNull()
  })
})
