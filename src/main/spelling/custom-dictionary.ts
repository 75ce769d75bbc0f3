import { readFileSync } from 'node:fs'
import { compareNames } from '@shared/utils/by-name'
import { writeFileAtomicSync } from '../storage/atomic-write'
import { isNotFoundError } from '../storage/folder-access'

/** The words that the writer has added, in a text file with one on each line. */
export class CustomDictionary {
  #words: readonly string[] | undefined

  constructor(readonly path: string) {}

  /** Throws while the file cannot be read, so that no change ever overwrites words unseen. */
  get words(): readonly string[] {
    this.#words ??= this.#read()
    return this.#words
  }

  list(): string[] {
    return [...this.words].sort(compareNames)
  }

  /** Takes the place of a word that differs only in case. */
  add(word: string): void {
    const trimmed = word.trim()
    if (/[\r\n]/.test(trimmed)) throw new Error('A word cannot hold a line break')
    if (trimmed) this.#save([...this.#without(trimmed), trimmed])
  }

  remove(word: string): void {
    if (word.trim()) this.#save(this.#without(word.trim()))
  }

  clear(): void {
    this.#save([])
  }

  #without(word: string) {
    return this.words.filter(each => each.toLowerCase() !== word.toLowerCase())
  }

  #save(words: string[]) {
    writeFileAtomicSync(this.path, [...words].sort().join('\n'))
    this.#words = words
  }

  #read() {
    try {
      const lines = readFileSync(this.path, 'utf8').split('\n')
      return [...new Set(lines.map(line => line.trim()).filter(Boolean))]
    } catch (error) {
      if (isNotFoundError(error)) return []
      throw error
    }
  }
}
