const KEYS =
  'title|subtitle|authors?|creator|date|lang|language|dir|publisher|rights|copyright|license|keywords|tags|category|categories|series|isbn|identifier|id|uuid|created|modified|updated|aliases|draft|status|version|layout|slug|permalink|css|cover-image|documentclass|classoption|papersize|fontsize|geometry|mainfont|toc|toc-depth|numbersections|output|format|compile|order|weight|publish|cssclass|cssclasses'

/** YAML front matter, between lines of "---". A file may also begin with a scene break, which looks the same. */
const FRONT_MATTER = /^---[ \t]*\n((?:.+\n)+?)(?:---|\.\.\.)[ \t]*(?:\n|$)/
const ENTRIES = /^[\w-]+:(?:[ \t].*)?\n(?:(?:[ \t]+|- ).*\n)*/gm

/** Only known keys with short values are removed, so that no text of the book is lost. */
const KNOWN_ENTRY = new RegExp(
  String.raw`^(?:${KEYS}):(?![ \t]*[|>]).{0,150}\n(?:[ \t]*- .{0,150}\n)*$`,
)

const FIRST_HEADING = /^(?:\s*#{1,6} .*\n)?/

const TITLE = /^title:[ \t]*(["']?)(.*\S)\1[ \t]*$/m

/** Splits a Markdown file into its front matter and its text. Unknown entries stay in the text. */
export function takeFrontMatter(source: string): {
  readonly title?: string
  readonly text: string
} {
  const [frontMatter = '', lines = ''] = FRONT_MATTER.exec(source) ?? []
  const entries = lines.match(ENTRIES) ?? []
  const known = entries.filter(entry => KNOWN_ENTRY.test(entry))
  if (known.length === 0 || entries.join('') !== lines) return { text: source }
  const text = source.slice(frontMatter.length)
  const others = entries.filter(entry => !known.includes(entry)).map(toParagraph)
  return {
    title: TITLE.exec(known.join(''))?.[2],
    text:
      others.length > 0
        ? text.replace(FIRST_HEADING, heading => `${heading}\n${others.join('')}`)
        : text,
  }
}

const toParagraph = (entry: string) => `${entry.trim().replace(/\s*\n\s*/g, ' ')}\n\n`
