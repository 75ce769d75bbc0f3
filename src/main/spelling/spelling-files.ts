import { transcode } from 'node:buffer'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gunzipSync } from 'node:zlib'
import { getResourcesFolder } from '../utils/program-folder'

export type Dictionary = { readonly aff: Uint8Array; readonly dic: Uint8Array }

const pathOf = (...names: string[]) => join(getResourcesFolder(), 'spelling', ...names)

/** The dictionary in our resources, or that of the package where there is none. */
export async function readDictionary(language: string): Promise<Dictionary> {
  const path = pathOf('dictionaries', language)
  if (!existsSync(`${path}.aff`)) {
    return (await import(/* @vite-ignore */ `dictionary-${language.slice(0, 2)}`)).default
  }
  const aff = readFileSync(`${path}.aff`)
  const dic = gunzipSync(readFileSync(`${path}.dic.gz`))
  if (!aff.includes(LATIN_1)) return { aff, dic }
  // Hunspell compares bytes, and is asked in UTF-8
  const affInUtf8 = aff.toString('latin1').replace(LATIN_1, 'SET UTF-8')
  return { aff: Buffer.from(affInUtf8), dic: transcode(dic, 'latin1', 'utf8') }
}

const LATIN_1 = 'SET ISO8859-1'

const readWords = (name: string): string[] => {
  const path = pathOf('words', `${name}.txt`)
  return existsSync(path) ? readFileSync(path, 'utf8').split(/\s+/).filter(Boolean) : []
}

/** The words that we add to a dictionary: "en-GB" also has those of "en". */
export const readAddedWords = (language: string): string[] =>
  [...new Set([language, language.slice(0, 2)])].flatMap(readWords)

/** First names of all languages: a novel in one has people from the others. */
export const readFirstNames = () => readWords('names')
