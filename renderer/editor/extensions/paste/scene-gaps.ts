import { findSceneGaps, type ParagraphSpace } from '@pages/editor/import/scene-gaps'

/** By unit. Those of web pages count from the size of their text. */
const POINTS: Readonly<Partial<Record<string, number>>> = {
  pt: 1,
  px: 0.75,
  in: 72,
  cm: 72 / 2.54,
  em: 12,
  rem: 12,
}

/** Adds the blank lines that the space above some paragraphs looks like, as the import of Word files does. */
export function openSceneGaps(html: string): string {
  if (!html.includes('margin')) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  const paragraphs = page.querySelectorAll(':not(li, td, th, blockquote) > p')
  for (const parent of new Set([...paragraphs].map(each => each.parentElement!))) {
    const blocks = [...parent.children]
    for (const at of findSceneGaps(blocks.map(spaceAround)))
      blocks[at]!.before(page.createElement('p'))
  }
  return page.documentElement.innerHTML
}

const spaceAround = (block: Element): ParagraphSpace | undefined =>
  block instanceof HTMLParagraphElement && /\p{L}/u.test(block.textContent)
    ? {
        spaceAbove: toPoints(block.style.marginTop),
        spaceBelow: toPoints(block.style.marginBottom),
      }
    : undefined

const toPoints = (length: string) =>
  (Number.parseFloat(length) || 0) * (POINTS[length.replace(/^[-\d.]+/, '')] ?? 0)
