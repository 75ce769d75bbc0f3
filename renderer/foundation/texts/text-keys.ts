import type { EnglishTexts } from '@content/english/texts'

type PathsOf<Tree> = {
  [Name in keyof Tree & (string | number)]: Tree[Name] extends string
    ? `${Name}`
    : `${Name}.${PathsOf<Tree[Name]>}`
}[keyof Tree & (string | number)]

type WithoutPluralForm<Key> = Key extends `${infer Stem}_${'one' | 'other'}` ? Stem : never

/** Names one interface text. Of a text with plural forms it is the name without the form. */
export type TextKey = PathsOf<EnglishTexts> | WithoutPluralForm<PathsOf<EnglishTexts>>

type TextAt<Tree, Key extends string> = Key extends keyof Tree
  ? Tree[Key]
  : Key extends `${infer Head}.${infer Rest}`
    ? Head extends keyof Tree
      ? TextAt<Tree[Head], Rest>
      : never
    : `${Key}_other` extends keyof Tree
      ? Tree[`${Key}_other`]
      : never

type NamesIn<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? (Name extends `${infer Bare},${string}` ? Bare : Name) | NamesIn<Rest>
  : never

/** Every text may use these without being given them. */
type DefaultName = 'appName' | 'supportEmail'

/** Names a text that can be shown without giving it anything. */
export type PlainTextKey = {
  [Key in TextKey]: [Exclude<NamesIn<TextAt<EnglishTexts, Key>>, DefaultName>] extends [never]
    ? Key
    : never
}[TextKey]

type TextValues<Names extends string> = Readonly<Record<Names, string | number>> &
  Readonly<Record<string, unknown>>

/** Looks a text up in the interface language. The text's own names must all be given. */
export type Translate = <Key extends TextKey>(
  key: Key,
  ...values: [Exclude<NamesIn<TextAt<EnglishTexts, Key>>, DefaultName>] extends [never]
    ? [values?: TextValues<never>]
    : [values: TextValues<Exclude<NamesIn<TextAt<EnglishTexts, Key>>, DefaultName>>]
) => string
