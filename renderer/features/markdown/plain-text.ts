import type { Token } from 'marked'

/** The lexer leaves "&amp;" and its like in the text. */
export const decodeEntities = (text: string) =>
  text.replace(
    /&#?\w+;/g,
    entity =>
      new DOMParser().parseFromString(`<p>${entity}`, 'text/html').body.textContent ?? entity,
  )

/** What inline tokens say, without their markup. */
export const plainMarkdownText = (tokens: readonly Token[]): string =>
  tokens
    .map(token => {
      if (token.type === 'br') return ''
      if ('tokens' in token && token.tokens) return plainMarkdownText(token.tokens)
      if (!('text' in token)) return token.raw
      return token.type === 'text' ? decodeEntities(token.text) : token.text
    })
    .join('')
