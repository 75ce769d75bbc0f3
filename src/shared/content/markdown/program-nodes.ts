/*
 * Writes the nodes that Markdown has no full counterpart for: chapter titles, mentions, dividers,
 * images and disclosures. Each takes the plain Markdown form where that loses nothing, and HTML
 * where attributes would be lost. Nested content goes back through the render function that the
 * caller hands in, while words beside an HTML tag are turned into HTML here. Text is escaped for
 * whichever of the two forms it ends up in.
 */
import { escapeHtml } from '../../utils/escape-html'
import { getDividerColor, resolveDividerOrnament } from '../divider'
import { getEntityMentionLabel } from '../entity-mentions'
import { attributesOf, childrenOf, isLooseNode, type LooseNode } from '../rich-content'
import { escapeBrackets, escapeMarkdown, markdownTarget } from './escape-markdown'

export type RenderChildren = (children: readonly unknown[], separator: string) => string

/**
 * Typed as unknown so that includes accepts the unchecked type of a node.
 */
const INLINE_TYPES: readonly unknown[] = ['text', 'hardBreak', 'entityMention']

export function renderEntityHeadingMarkdown(node: LooseNode, render: RenderChildren): string {
  return `# ${render(childrenOf(node), '')}`
}

/** The name alone: outside the program there is nothing a mention could lead to. */
export function renderEntityMentionMarkdown(node: LooseNode): string {
  return isLooseNode(node.attrs) ? escapeMarkdown(getEntityMentionLabel(node.attrs)) : ''
}

/** The allow-lists of dividers let nothing through that an attribute would have to escape. */
export function renderHorizontalRuleMarkdown(node: LooseNode): string {
  const attributes = attributesOf(node)
  const ornament = resolveDividerOrnament(attributes)
  const color = getDividerColor(attributes.dividerColor)
  if (!ornament && !color) return '---'
  // The colour of a mark counts only with a mark: a double line that has just a mark colour is
  // written without it.
  const html = attributesText({
    'data-divider-line': ornament?.line,
    'data-divider-mark': ornament?.mark,
    'data-divider-mark-color': ornament?.mark && getDividerColor(attributes.dividerMarkColor),
    'data-divider-color': color,
    style: color && `color: ${color}; border-top-color: ${color}`,
  })
  return `<hr ${html}>`
}

export function renderImageMarkdown(node: LooseNode): string {
  // Taken out because a width may be a number or a text such as "50%", so both stay unchecked
  // until they are used.
  const { width, height, ...attributes } = attributesOf(node)
  const src = textOr(attributes.src, '')
  const alt = textOr(attributes.alt, '')
  const title = textOr(attributes.title, '')
  const alignment = textOr(attributes.alignment, 'center')
  const imageId = typeof attributes.imageId === 'number' ? attributes.imageId : null
  const isFlipped = attributes.flipX === true || attributes.flipY === true
  // A size of 0 counts as none here. Once something else calls for HTML, though, a height of 0 is
  // written out, since only null and undefined are dropped there.
  const isPlain = imageId === null && !width && !height && alignment === 'center' && !isFlipped
  if (isPlain) return `![${escapeBrackets(escapeMarkdown(alt))}](${markdownTarget(src, title)})`
  const isRelative = typeof width !== 'number' && width !== null && width !== undefined
  const html = attributesText({
    src,
    alt,
    title: title || null,
    'data-image-id': imageId,
    width: isRelative ? null : width,
    'data-width': isRelative ? width : null,
    style: isRelative ? `width: ${width};` : null,
    height,
    'data-alignment': alignment === 'center' ? null : alignment,
    'data-flip-x': attributes.flipX === true ? 'true' : null,
    'data-flip-y': attributes.flipY === true ? 'true' : null,
  })
  return `<img ${html} />`
}

export function renderDetailsMarkdown(node: LooseNode, render: RenderChildren): string {
  // The empty object lets a disclosure without one of its parts be read like one whose part is
  // empty.
  const childOfType = (type: string) =>
    childrenOf(node)
      .filter(isLooseNode)
      .find(child => child.type === type) ?? {}
  const summary = childrenOf(childOfType('detailsSummary'))
  // Older documents hold whole paragraphs in a summary.
  const isBlock = summary.some(child => !isLooseNode(child) || !INLINE_TYPES.includes(child.type))
  // A summary that is blank after trimming gets the word "Details", so there is always something
  // to click on.
  const title =
    (isBlock ? render(summary, '\n\n') : summary.map(toHtml).join('')).trim() || 'Details'
  // The blank lines matter: they end the HTML block, so that readers take what follows for
  // Markdown again. An empty body is filtered out and leaves no extra gap.
  return [
    attributesOf(node).open === true ? '<details open>' : '<details>',
    isBlock ? `<summary>\n\n${title}\n\n</summary>` : `<summary>${title}</summary>`,
    render(childrenOf(childOfType('detailsContent')), '\n\n').trim(),
    '</details>',
  ]
    .filter(Boolean)
    .join('\n\n')
}

const TAGS: Readonly<Record<string, string>> = {
  bold: 'strong',
  italic: 'em',
  strike: 'del',
  underline: 'u',
  highlight: 'mark',
  subscript: 'sub',
  superscript: 'sup',
}

/** Beside a tag, readers take signs of Markdown for text. */
function toHtml(node: unknown): string {
  if (!isLooseNode(node)) return ''
  const words =
    node.type === 'entityMention' ? getEntityMentionLabel(attributesOf(node)) : node.text
  const marks = Array.isArray(node.marks) ? node.marks.filter(isLooseNode) : []
  // The words are escaped before the tags go around them, or the tags would be escaped too. The
  // first mark ends up innermost: bold, then italic gives em around strong. Marks without a tag,
  // links among them, leave just their words.
  return marks
    .flatMap(({ type }) => TAGS[String(type)] ?? [])
    .reduce((html, tag) => `<${tag}>${html}</${tag}>`, escapeHtml(textOr(words, '')))
}

/** Attributes without a value are left out. */
function attributesText(attributes: Readonly<Record<string, unknown>>): string {
  // An empty text, 0 and false do count as values, which is how an image without a description
  // gets alt="".
  return Object.entries(attributes)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${name}="${escapeHtml(String(value))}"`)
    .join(' ')
}

function textOr(value: unknown, otherwise: string): string {
  return typeof value === 'string' ? value : otherwise
}
