/*
 * Turns Markdown into React elements by walking the token tree of marked's lexer, with no HTML
 * string in between. `render` chooses by token type and goes back through `renderAll` for nested
 * tokens, handing the same options down. The `isInline` flag, set by paragraphs and accepted
 * links, turns off image replacements below them. An address that fails its allow-list leaves the
 * link's words or the image's alt text.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Link } from '@pages/foundation/kit/link'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { clamp } from '@shared/utils/clamp'
import { Lexer, type MarkedToken, type Token, type Tokens } from 'marked'
import { createElement, Fragment, memo, type ReactNode } from 'react'
import { getSafeMarkdownHref, isDocumentationAssetSrc } from './allow-lists'
import { isKeyboardShortcut } from './is-keyboard-shortcut'
import { decodeEntities, plainMarkdownText } from './plain-text'

type Slot =
  'paragraph' | 'strong' | 'heading' | 'list' | 'listItem' | 'blockquote' | 'codeBlock' | 'hr'
type Replacements = ReadonlyMap<string, (text: string) => ReactNode>

export type MarkdownContentProps = Readonly<{
  content: string
  classNames?: Partial<Record<Slot, string>> & {
    /**
     * Keyed by the level that is rendered, not by the depth in the text: if `headingLevel` adds 2,
     * "# A" takes the class under 3.
     */
    readonly headings?: Partial<Record<number, string>>
  }
  /**
   * Maps a heading's depth to its HTML level; without it the depth is used as it is.
   */
  headingLevel?: (depth: number) => number
  openExternalLinksInNewTab?: boolean
  /** By fence language; each gets the block's text. */
  codeComponents?: Replacements
  /** By address, for images that stand alone; each gets the alt text. */
  imageComponents?: Replacements
}>

type Options = Omit<MarkdownContentProps, 'content'>

/** Markdown as elements. HTML in it is shown as text; links and images pass allow-lists. */
export const MarkdownContent = memo(({ content, ...options }: MarkdownContentProps) =>
  renderAll(Lexer.lex(content), options),
)

/**
 * Tokens have no ids to serve as keys, so the children are spread as separate arguments, which
 * React accepts without keys.
 */
const renderAll = (tokens: readonly Token[], options: Options, isInline = false) =>
  createElement(
    Fragment,
    null,
    ...tokens.map(token => render(token as MarkedToken, options, isInline)),
  )

function render(token: MarkedToken, options: Options, isInline: boolean): ReactNode {
  const { classNames = {} } = options
  switch (token.type) {
    // Blank lines and link definitions show nothing; the lexer has already put a definition's
    // address into the links that use it.
    case 'space':
    case 'def':
      return null
    case 'paragraph':
      // An image alone in its paragraph loses the `<p>` and is rendered with `isInline` false, so
      // `imageComponents` may replace it. With words beside it, it stays an `<img>` inside the
      // paragraph.
      if (token.tokens.length === 1 && token.tokens[0]?.type === 'image')
        return renderAll(token.tokens, options)
      return <p className={classNames.paragraph}>{renderAll(token.tokens, options, true)}</p>
    case 'text':
      // Text in a list item can hold inline tokens of its own. Plain text is decoded, since React
      // escapes it again: without this, "&amp;" would be shown letter for letter.
      return token.tokens ? renderAll(token.tokens, options, isInline) : decodeEntities(token.text)
    case 'strong':
      return (
        <strong className={classNames.strong}>{renderAll(token.tokens, options, isInline)}</strong>
      )
    case 'em':
    case 'del':
      return createElement(token.type, null, renderAll(token.tokens, options, isInline))
    case 'codespan':
      // Code is not decoded, so an entity written in it stays visible as typed.
      return isKeyboardShortcut(token.text) ? (
        <KeyboardShortcut>{token.text.trim()}</KeyboardShortcut>
      ) : (
        <code>{token.text}</code>
      )
    case 'link':
      return renderLink(token, options)
    case 'image':
      return renderImage(token, options, isInline)
    case 'heading': {
      // Depth 5 raised by 2 would give "h7", which HTML lacks; the clamp makes it "h6".
      const level = clamp(options.headingLevel?.(token.depth) ?? token.depth, 1, 6)
      return createElement(
        `h${level}`,
        { className: mergeClassNames(classNames.heading, classNames.headings?.[level]) },
        renderAll(token.tokens, options),
      )
    }
    case 'list':
      return renderList(token, options)
    case 'blockquote':
      return (
        <blockquote className={classNames.blockquote}>
          {renderAll(token.tokens, options)}
        </blockquote>
      )
    case 'table':
      return renderTable(token, options)
    case 'code':
      // The whole info string after the fence must equal the key, so "ts demo" does not find "ts".
      // A component that returns null or undefined falls back to the plain block.
      return (
        options.codeComponents?.get(token.lang ?? '')?.(token.text) ?? (
          <pre className={classNames.codeBlock}>
            <code>{token.text}</code>
          </pre>
        )
      )
    case 'hr':
      return <hr className={classNames.hr} />
    case 'br':
      return <br />
    case 'escape':
      return token.text
    default:
      // Raw HTML ends here as a string, which React escapes, so its tags are shown and never
      // become elements.
      return token.raw
  }
}

function renderLink({ href, tokens }: Tokens.Link, options: Options) {
  if (!getSafeMarkdownHref(href)) return renderAll(tokens, options)
  const className = 'underline underline-offset-2'
  const children = renderAll(tokens, options, true)
  // Paths and heading links carry their address in `data-href`, so the browser has nothing to
  // navigate to; `markdownHrefAt` reads it on a click.
  if (/^[/#]/.test(href)) {
    return (
      <Link data-href={href} className={className}>
        {children}
      </Link>
    )
  }
  // A mailto address passes the allow-list but gets no new tab.
  const opensNewTab = options.openExternalLinksInNewTab && /^https?:/i.test(href)
  return (
    <a
      href={href}
      className={className}
      {...(opensNewTab && { target: '_blank', rel: 'noopener noreferrer' })}
    >
      {children}
    </a>
  )
}

function renderImage(
  { href, text, title }: Tokens.Image,
  { imageComponents }: Options,
  isInline: boolean,
) {
  const alt = decodeEntities(text)
  if (!isDocumentationAssetSrc(href)) return alt
  // Looked up by the exact address, and just for images outside running text; a missing or
  // empty-handed replacement leaves the `<img>`.
  const replacement = isInline ? undefined : imageComponents?.get(href)
  return (
    replacement?.(alt) ?? (
      <img
        src={href}
        alt={alt}
        title={title ?? undefined}
        loading="lazy"
        decoding="async"
        className="block max-w-full"
      />
    )
  )
}

function renderList({ ordered, start, items }: Tokens.List, options: Options) {
  const className = mergeClassNames(
    'pl-5',
    ordered ? 'list-decimal' : 'list-disc',
    options.classNames?.list,
  )
  const children = items.map(item =>
    createElement(
      'li',
      { className: options.classNames?.listItem },
      renderAll(item.tokens, options),
    ),
  )
  // `start` is set just when counting begins elsewhere than at 1: "3. third" gives `start="3"`.
  return createElement(
    ordered ? 'ol' : 'ul',
    { className, start: ordered && start !== 1 ? start : undefined },
    ...children,
  )
}

function renderTable({ header, rows }: Tokens.Table, options: Options) {
  // Builds header and body rows alike; header cells also get a column scope, which ties them to
  // the cells below for screen readers.
  const row = (cells: readonly Tokens.TableCell[], tag: 'th' | 'td') =>
    createElement(
      'tr',
      { className: 'border-b border-border' },
      ...cells.map(({ align, tokens }) =>
        createElement(
          tag,
          {
            scope: tag === 'th' ? 'col' : undefined,
            className: 'py-2 pr-4 text-start align-top',
            style: { textAlign: align ?? undefined },
          },
          renderAll(tokens, options),
        ),
      ),
    )
  // The scrollable region is named after its columns, such as "Name / Size".
  return (
    <section
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll a wide table
      tabIndex={0}
      aria-label={header.map(({ tokens }) => plainMarkdownText(tokens)).join(' / ')}
      className="overflow-x-auto"
    >
      <table className="w-full min-w-[30rem]">
        <thead>{row(header, 'th')}</thead>
        {createElement('tbody', null, ...rows.map(cells => row(cells, 'td')))}
      </table>
    </section>
  )
}
