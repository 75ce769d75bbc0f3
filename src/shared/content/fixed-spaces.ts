/** HTML and Markdown drop other spaces at the start of a line, where they indent verse. */
export const toFixedSpaces = (blanks: string) =>
  '\u00a0'.repeat(blanks.replaceAll('\t', '    ').length)
