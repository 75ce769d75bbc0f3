const KEYS =
  'title|subtitle|authors?|creator|date|lang|language|dir|publisher|rights|copyright|license|keywords|tags|category|categories|series|isbn|identifier|id|uuid|created|modified|updated|aliases|draft|status|version|layout|slug|permalink|css|cover-image|documentclass|classoption|papersize|fontsize|geometry|mainfont|toc|toc-depth|numbersections|output|format'

/**
 * What other programs keep at the top of a file, between lines of "---". Only known keys with short values
 * count: a scene break may begin a file too, and what was written about a book is not thrown away.
 */
const FRONT_MATTER = new RegExp(
  String.raw`^---[ \t]*\n(?:(?:${KEYS}):(?![ \t]*[|>]).{0,150}\n(?:[ \t]*- .{0,150}\n)*)+(?:---|\.\.\.)[ \t]*(?:\n|$)`,
)

const TITLE = /^title:[ \t]*(["']?)(.*\S)\1[ \t]*$/m

/** Parts the front matter of a Markdown file from its text. */
export function takeFrontMatter(source: string): {
  readonly title?: string
  readonly text: string
} {
  const [frontMatter = ''] = FRONT_MATTER.exec(source) ?? []
  return { title: TITLE.exec(frontMatter)?.[2], text: source.slice(frontMatter.length) }
}
