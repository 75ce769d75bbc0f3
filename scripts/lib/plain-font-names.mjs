/**
 * Documents and settings name a font as writers know it ("Inter"), while the font packages call its
 * variable files "Inter Variable", and two of them after a newer edition.
 */
const otherNames = {
  'Source Sans 3': 'Source Sans Pro',
  'Source Serif 4': 'Source Serif Pro',
}

/** Gives the fonts of the packages their plain names. */
export const plainFontNames = () => ({
  name: 'plain-font-names',
  transform(code, id) {
    if (!/\.css($|\?)/.test(id) || !code.includes(' Variable')) return null
    const renamed = code.replaceAll(
      /(font-family:\s*)(["']?)([\w ]+) Variable\2/g,
      (_, property, quote, name) => `${property}${quote}${otherNames[name] ?? name}${quote}`,
    )
    return { code: renamed, map: null }
  },
})
