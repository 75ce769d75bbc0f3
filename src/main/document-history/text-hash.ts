import { hashString } from '@main/utils/hash'

const CAPACITY = 8

const recent: { readonly text: string; readonly hash: string }[] = []

/**
 * The hash of a stored text. Every check of a save asks for it, and the next save asks for the same one
 * again: seeing that two chapters are equal takes a moment, hashing one does not.
 */
export function hashOfText(text: string): string {
  const known = recent.findIndex(entry => entry.text === text)
  const [entry = { text, hash: hashString(text) }] = known < 0 ? [] : recent.splice(known, 1)
  recent.unshift(entry)
  if (recent.length > CAPACITY) recent.pop()
  return entry.hash
}
