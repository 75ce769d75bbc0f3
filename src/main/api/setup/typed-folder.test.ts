/*
 * Checks that a leading tilde becomes the home folder, that outer spaces are dropped, and that a
 * path still not absolute after that is refused.
 */
import { homedir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { resolveTypedFolder } from './typed-folder'

it.each([
  ['~', homedir()],
  [' ~/Books ', join(homedir(), 'Books')],
  ['/media/~/Books', '/media/~/Books'],
])('takes %j for a folder', (typed, folder) => {
  expect(resolveTypedFolder(typed)).toBe(folder)
})

it.each(['Books', '~ada/Books', ' '])('refuses %j, which could lie anywhere', typed => {
  expect(() => resolveTypedFolder(typed)).toThrow('not the whole path')
})
