import { withoutMarkedContents } from '@shared/content/markdown/marked-contents'
import {
  Marked,
  type Token,
  Tokenizer,
  type TokenizerAndRendererExtension,
  type Tokens,
} from 'marked'
import { htmlToDocument } from '../html-to-document'
import { keptSpaces } from '../kept-spaces'
import { isParagraph, readLines, toLineFeeds } from '../plain-text/line-ends'
import { FENCED_CODE, linesOf } from '../plain-text/typewritten-text'
import { takeFrontMatter } from './front-matter'

const TAG_NAMES =
  'a|b|blockquote|br|caption|center|code|col|colgroup|del|details|div|em|figcaption|figure|h[1-6]|hr|i|img|li|mark|ol|p|pre|s|span|strike|strong|sub|summary|sup|table|t[dhr]|tbody|tfoot|thead|u|ul'
/** "<a long pause>" begins like a tag, but "long" is no attribute. */
const END_OF_TAG_NAME = String.raw`(?=\s*/?>|\s+([\w:-]+\s*=|open\s*>))`
const TAG_NAME = `/?(${TAG_NAMES})${END_OF_TAG_NAME}`
const FORMATTING_TAG = new RegExp(String.raw`^ *<(!--[\s\S]*?--|${TAG_NAME})`, 'i')
const OTHER_TAG_START = new RegExp(`<(?!!--|${TAG_NAME})`, 'gi')

/** `[name]: address`. Footnotes and lines of dialogue such as "[Mara]: Wait" look the same, and are text. */
const LINK_DEFINITION =
  /^ {0,3}\[(?!\^)[^\]\n]+\]:\s*<?([a-z]+:\S|\.{0,2}\/|#\S|[\w/-]+\.[a-z]{2,})/

/** Further lines of a footnote are indented, which would make them code. They are joined to the first line. */
const LONG_FOOTNOTE = /^\[\^[^\]\n]+\]:.*(?:\n[ \t]+\S.*|\n(?:[ \t]*\n)+(?: {4}|\t)[ \t]*\S.*)+/gm
const NEXT_PARAGRAPH_OR_ITEM = /\n(?:[ \t]*\n)+\s*|\n\s*(?=(?:[-*+>]|\d+[.)]) )/g

const joinFootnote = (note: string) =>
  note.replace(NEXT_PARAGRAPH_OR_ITEM, '<br>').replace(/\n\s*/g, ' ')

/** Footnotes on consecutive lines would become one paragraph. */
const FOOTNOTE_IN_A_ROW = /^(\[\^[^\]\n]+\]:.*)\n(?=\[\^[^\]\n]+\]:)/gm

/** Keeps a footnote with an image together in a quotation until `placeNotes` has moved it. */
const PICTURED_FOOTNOTE = /<p>\[\^[^\]\n]+\]:(?:(?!<\/p>).)*<img .*?<\/p>/gs

/** Attributes of headings, as other programs write them: "# The Bay {#bay .unnumbered}", "# Foreword {-}". */
const HEADING_ATTRIBUTES = /\s*\{(?:-|[#.][\p{L}_][^{}]*)\}$/u

/**
 * Keeps other text in angle brackets: as HTML, "<Name>" would vanish, and "<title>" would swallow the rest of the
 * book. False leaves a tag to Marked's own rules.
 */
const onlyFormatting = (source: string) => (FORMATTING_TAG.test(source) ? false : undefined)

/**
 * Marks the text between two pairs of a character, unless escaped by a backslash. Pairs next to a space, as in "C++
 * and", and longer runs, such as "=====", are text.
 */
function markBetween(sign: string, tag: string): TokenizerAndRendererExtension {
  const pair = `\\${sign}{2}`
  const pattern = new RegExp(
    `^${pair}(?![\\s${sign}])((?:\\\\[^]|[^\\\\])+?)(?<!\\s)${pair}(?!\\${sign})`,
  )
  return {
    name: tag,
    level: 'inline',
    start: source => source.indexOf(sign.repeat(2)),
    tokenizer(source) {
      const [raw, words = ''] = pattern.exec(source) ?? []
      return raw ? { type: tag, raw, tokens: this.lexer.inlineTokens(words) } : undefined
    },
    renderer({ tokens = [] }) {
      return `<${tag}>${this.parser.parseInline(tokens)}</${tag}>`
    },
  }
}

/** Attributes of text, links and images, as other programs write them: "{.smallcaps}", "{width="50%"}". */
const ATTRIBUTE = String.raw`(?:[#.][\p{L}_][\w:.-]*|[\w-]+=(?:"[^"]*"|[\w.%-]+))`
const ATTRIBUTES = String.raw`\{\s*${ATTRIBUTE}(?:\s+${ATTRIBUTE})*\s*\}`
const SPAN = new RegExp(String.raw`^\[((?:\\.|\[[^[\]]*\]|[^[\]\\])*)\](${ATTRIBUTES})`, 'su')
const ATTRIBUTES_OF_TOKEN = new RegExp(`^${ATTRIBUTES}`, 'u')

const span: TokenizerAndRendererExtension = {
  name: 'span',
  level: 'inline',
  start: source => source.indexOf('['),
  tokenizer(source) {
    const [raw, words = '', attributes = ''] = SPAN.exec(source) ?? []
    const tag = /\.(underline|mark)\b/.exec(attributes)?.[1]
    return raw ? { type: 'span', raw, tag, tokens: this.lexer.inlineTokens(words) } : undefined
  },
  renderer({ tag, tokens = [] }) {
    const words = this.parser.parseInline(tokens)
    if (!tag) return words
    return tag === 'mark' ? `<mark>${words}</mark>` : `<u>${words}</u>`
  },
}

const attributesOfToken: TokenizerAndRendererExtension = {
  name: 'attributes',
  level: 'inline',
  start: source => source.indexOf('{'),
  tokenizer(source, before) {
    const isBehind = ['image', 'link', 'codespan'].includes(before.at(-1)?.type ?? '')
    const [raw] = (isBehind && ATTRIBUTES_OF_TOKEN.exec(source)) || []
    return raw ? { type: 'attributes', raw } : undefined
  },
  renderer: () => '',
}

const DASHES_BELOW = /\n {0,3}-{3,}\s*$/

const NAMED_CHARACTER = /&[a-z]\w*;/gi

const PIPE = /(?<!\\)\|/
const cellsOf = (row: string) =>
  row
    .trim()
    .replace(/^\||(?<!\\)\|$/g, '')
    .split(PIPE)
const rowOf = (cells: readonly string[]) => `|${cells.join('|')}|`

/**
 * Widens the head of a table to its longest row: Marked drops the cells beyond the head's columns.
 * @workaround marked 18.4.4
 */
function widenHead(table: string): string {
  const [head = '', rule = '', ...rows] = table.split('\n')
  const columns = cellsOf(head)
  const missing = Math.max(...rows.map(row => cellsOf(row).length)) - columns.length
  if (missing <= 0) return table
  const widen = (row: string, cell: string) =>
    rowOf([...cellsOf(row), ...Array.from({ length: missing }, () => cell)])
  return [widen(head, '  '), widen(rule, '---'), ...rows].join('\n')
}

/** Passes on a block of HTML, and escapes the angle brackets that are text. */
const passOn = ({ text }: { readonly text: string }) => text.replace(OTHER_TAG_START, '&lt;')

/**
 * Also finds the box of an item without text, which Marked doesn't.
 * @workaround marked 18.4.4
 */
const hasBox = ({ task, text }: Tokens.ListItem) => task || /^\[[ x]\]\s*$/i.test(text)

/**
 * Markdown counts on from the first number of a list, and "7. May" below "3. May" would become the fourth. Items that
 * all have one number are meant to be counted.
 */
function partAtGaps(list: Tokens.List): Tokens.List[] {
  const parts: Tokens.List[] = []
  let last = Number.NaN
  for (const item of list.items) {
    const number = Number.parseInt(item.raw, 10)
    if (number === last || number === last + 1) parts.at(-1)!.items.push(item)
    else parts.push({ ...list, start: number, items: [item] })
    last = number
  }
  return parts
}

/** In the editor, all items of a list have a box, or none has. */
function partAtBoxes(list: Tokens.List): Tokens.List[] {
  const parts: Tokens.List[] = []
  for (const item of list.items) {
    const items = parts.at(-1)?.items ?? []
    if (items[0] && hasBox(items[0]) === hasBox(item)) items.push(item)
    else parts.push({ ...list, items: [item] })
  }
  return parts
}

const markdown = new Marked({
  gfm: true,
  extensions: [markBetween('+', 'u'), markBetween('=', 'mark'), span, attributesOfToken],
  tokenizer: {
    html: onlyFormatting,
    tag: onlyFormatting,
    table(source) {
      const read = (table: string) => Tokenizer.prototype.table.call(this, table)
      const table = read(source)
      return table && { ...table, ...read(widenHead(table.raw)), raw: table.raw }
    },
    fences: source => (FENCED_CODE.test(source) ? false : undefined),
    def: source => (LINK_DEFINITION.test(source) ? false : undefined),
  },
  renderer: {
    html: passOn,
    /** Some programs write raw HTML as code, such as an empty comment between two lists. */
    code: token => token.lang === '{=html}' && passOn(token),
    /** One blank line is between any two paragraphs. */
    space: ({ raw }) => '<p></p>'.repeat(Math.max(raw.split('\n').length - 3, 0)),
    /** A "#" alone separates scenes, and so do dashes below a paragraph: to Markdown, it would be a title. */
    heading({ tokens, depth, raw, text }) {
      if (tokens.length === 0) return `<p>${'#'.repeat(depth)}</p>\n`
      if (DASHES_BELOW.test(raw) && (text.includes('\n') || isParagraph(text)))
        return `<p>${this.parser.parseInline(tokens)}</p><hr>\n`
      const words = this.parser.parseInline(tokens).replace(HEADING_ATTRIBUTES, '')
      return `<h${depth}>${words}</h${depth}>\n`
    },
    /** Writes task lists as the editor reads them. A "*" alone separates scenes, and so does "+ + +". */
    list(list: Tokens.List): string | false {
      if (/^\s*(?:\S+|\+(?: \+)+)\s*$/.test(list.raw)) return `<p>${list.raw.trim()}</p>\n`
      const parts = list.ordered ? partAtGaps(list) : partAtBoxes(list)
      if (parts.length > 1) return this.parser.parse(parts)
      if (list.items.length === 0 || !list.items.every(hasBox)) return false
      const items = list.items.map(item => {
        const isChecked = item.checked || /^\[x\]\s*$/i.test(item.text)
        const words = item.task
          ? this.parser.parse(item.tokens.filter(({ type }) => type !== 'checkbox'))
          : ''
        return `<li data-type="taskItem" data-checked="${isChecked}">${words}</li>`
      })
      return `<ul data-type="taskList">${items.join('')}</ul>`
    },
  },
})

/**
 * The dash of a speech, also in a quotation. Above an indented line, it is that of an item, and tasks and lines of
 * dashes have it, too.
 */
const SPEECH_DASH =
  /^((?: {0,3}>)* {0,3})-(?=[^\S\n](?!\[[ x]\])[^\n]*[^\s-])(?!.*\n(?:[ \t]*\n)*[ \t]+\S)/gim
/** Keeps it out of sight where line ends are read: a speech ends as other paragraphs do. */
const hideDashes = (text: string) => text.replace(SPEECH_DASH, '$1\0')

/** Each begins a paragraph, but in verse. Code is one line here. */
const showDashes = (text: string) =>
  linesOf(text)
    .map((line, at, lines) => {
      if (!line.includes('\0')) return line
      if (line.includes('\n')) return line.replaceAll('\0', '-')
      const isBelowWords = /[^\s>].*(?<![\s\\])$/.test(lines[at - 1] ?? '')
      return line.replace(/^[ >]*/, isBelowWords ? '$&\n$&' : '$&').replace('\0', '\\-')
    })
    .join('\n')

const DASH: Tokens.Text = { type: 'text', raw: '- ', text: '- ' }

/** In a story, "- " is the dash of a speech, and no bullet. What belongs to an item stands below it. */
const withSpeeches = (tokens: Token[]): Token[] =>
  tokens.flatMap(token => {
    if (token.type === 'blockquote') return [{ ...token, tokens: withSpeeches(token.tokens ?? []) }]
    const isSpeech = token.type === 'list' && /^ *-/.test(token.raw) && !token.items.some(hasBox)
    return isSpeech
      ? token.items.flatMap(({ tokens }: Tokens.ListItem) => withDash(withSpeeches(tokens)))
      : [token]
  })

function withDash([first, ...rest]: Token[]): Token[] {
  const isText = first?.type === 'text' || first?.type === 'paragraph'
  const words = (isText && first.tokens) || []
  const line = { type: 'paragraph', raw: '', text: '', tokens: [DASH, ...words] }
  return [line, ...(first && !isText ? [first] : []), ...rest]
}

/** The text of a Markdown file, with what its front matter says about it. */
export function readMarkdown(source: string, isStory: boolean) {
  const { text, facts, ...head } = takeFrontMatter(toLineFeeds(source))
  const written = withoutMarkedContents(text)
    .replace(LONG_FOOTNOTE, joinFootnote)
    .replace(FOOTNOTE_IN_A_ROW, '$1\n\n')
  const lines = readLines(isStory ? hideDashes(written) : written)
  const html = toHtml({ ...lines, text: showDashes(lines.text) }, isStory).replace(
    PICTURED_FOOTNOTE,
    '<blockquote>$&</blockquote>',
  )
  return {
    ...head,
    facts: facts.flatMap(fact => htmlToDocument(toHtml({ text: fact })).content ?? []),
    document: htmlToDocument(html),
  }
}

const TAG_OR_TABS = /<[^<>]*>|(?<=\S)\t+(?=\S)/g

function toHtml(
  { text, breaks = false }: { readonly text: string; readonly breaks?: boolean },
  isStory = false,
): string {
  const options = { ...markdown.defaults, breaks }
  const tokens = markdown.lexer(text, options)
  return markdown
    .parser(isStory ? withSpeeches(tokens) : tokens, options)
    .replace(TAG_OR_TABS, found => (found.startsWith('<') ? found : keptSpaces(found)))
    .replace(NAMED_CHARACTER, name => (isKnownName(name) ? name : name.replace('&', '&amp;')))
}

/** HTML reads "&notes;" as "&not" and "es;". */
const isKnownName = (name: string) =>
  name === '&semi;' ||
  !new DOMParser().parseFromString(name, 'text/html').body.textContent.endsWith(';')
