import { translatableTexts } from '@content/english/texts'
import { isRecord } from '@shared/utils/is-record'
import { readInstalledLanguage } from './installed-languages'

type Texts<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends string ? string : Texts<Group[Name]>
}

let language = 'en'
let texts: Texts<typeof translatableTexts> = translatableTexts

/** The program's texts in the language that its pages show. */
export const interfaceTexts = () => texts

export const dialogTexts = () => texts.systemDialogs

/** Reads the pack anew each time: the writer may have updated it. */
export async function setInterfaceLanguage(locale: string): Promise<void> {
  language = locale
  const pack = await readInstalledLanguage(locale)
  if (language === locale) texts = translated(translatableTexts, pack?.resources)
}

/** English stands in for what the pack leaves out. */
const translated = <Group extends object>(english: Group, pack: unknown): Texts<Group> =>
  Object.fromEntries(
    Object.entries(english).map(([name, text]) => {
      const own = isRecord(pack) ? pack[name] : undefined
      if (typeof text !== 'string') return [name, translated(text, own)]
      return [name, typeof own === 'string' && own ? own : text]
    }),
  ) as Texts<Group>
