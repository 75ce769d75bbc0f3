import { getCurrentLanguage } from '../texts/interface-language'

/** "Attic, Boat, and Study", in the interface language. */
export const formatNameList = (names: readonly string[], style: Intl.ListFormatStyle = 'long') =>
  new Intl.ListFormat(getCurrentLanguage(), { type: 'conjunction', style }).format(names)
