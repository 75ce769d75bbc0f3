const ILLEGAL = /(?![\t\n\r])[\p{Control}\p{Surrogate}\p{Noncharacter_Code_Point}]/gu

/** Readers refuse a whole Word, EPUB or HTML file over one control character or lone surrogate. */
export const withoutIllegalXmlCharacters = (text: string) => text.replace(ILLEGAL, '')
