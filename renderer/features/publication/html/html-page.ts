import { imageProtocolName } from '@shared/images/built-in-images'
import { escapeHtml } from '@shared/utils/escape-html'
import { withoutIllegalXmlCharacters } from '@shared/utils/xml-characters'

type HtmlPage = {
  readonly title: string
  readonly css: string
  /** Finished HTML. */
  readonly body: string
  readonly language?: string
  readonly author?: string
  /** A content security policy: only embedded data and stored pictures are loaded, and no scripts run. */
  readonly isSealed?: boolean
}

const SEALING_POLICY = `default-src 'none'; img-src data: ${imageProtocolName}:; font-src data:; style-src 'unsafe-inline'`

export function buildHtmlPage({
  title,
  css,
  body,
  language = 'en',
  author,
  isSealed,
}: HtmlPage): string {
  const lines = [
    '<!doctype html>',
    `<html lang="${escapeHtml(language)}">`,
    '<head>',
    '<meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width, initial-scale=1">',
    isSealed && `<meta http-equiv="Content-Security-Policy" content="${SEALING_POLICY}">`,
    author && `<meta name="author" content="${escapeHtml(author)}">`,
    `<title>${escapeHtml(title)}</title>`,
    // A font's name could otherwise end the element.
    `<style>\n${css.replace(/<\/style/gi, '<\\/style')}\n</style>`,
    '</head>',
    `<body>\n${body}\n</body>`,
    '</html>\n',
  ]
  return withoutIllegalXmlCharacters(lines.filter(Boolean).join('\n'))
}
