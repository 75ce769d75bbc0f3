const START = '<!-- contents -->'
const END = '<!-- end of contents -->'
const MARKED = new RegExp(`^${START}$.*?^${END}$`, 'gms')

/** Marks the table of contents of a book, which any reader of Markdown shows without the marks. */
export const markContents = (markdown: string) => `${START}\n\n${markdown}\n\n${END}`

/** The program makes its own table of contents, so one that it has written is not read again. */
export const withoutMarkedContents = (markdown: string) => markdown.replace(MARKED, '')
