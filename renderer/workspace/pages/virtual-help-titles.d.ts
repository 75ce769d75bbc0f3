/** Slug and title of every help page, which the build reads from the pages. */
declare module 'virtual:help-titles' {
  export const helpTitles: Readonly<Record<string, string>>
}
