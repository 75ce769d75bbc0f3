/*
 * Holds CSS as strings for the content of exported documents. The small constants can be used
 * alone, and `contentRules` joins them with the rules for text, pictures, lists and tables into
 * one block, in which only the colour of table borders is open.
 */
import { DROP_CAP_GAP_CSS, DROP_CAP_LINE_COUNTS } from '@shared/typography/drop-cap'

/* CSS that the exported pages have in common. */

export const dropCapRules = [
  `p[data-drop-cap-lines]::first-letter { margin-inline-end: ${DROP_CAP_GAP_CSS}; }`,
  // a title would stand beside the letter, and a table be drawn over it
  'p[data-drop-cap-lines]:not(:has(+ p)) { display: flow-root; }',
  ...DROP_CAP_LINE_COUNTS.map(
    lines =>
      `p[data-drop-cap-lines="${lines}"]::first-letter { -webkit-initial-letter: ${lines} ${lines}; initial-letter: ${lines} ${lines}; }`,
  ),
].join('\n')

/** Browsers set them smaller than the text. */
export const smallHeadingRules = 'h5, h6 { font-size: 1em; }'

/** As on pages; browsers draw a line across all of the text. */
export const dividerRules = 'hr { width: 7.5em; margin: 1.6em auto; }'

/**
 * Cells get a full border first, and the border modes then take parts away; their selectors are
 * more specific than `td, th`. In a table with collapsed borders `hidden` beats the borders of the
 * cells at the outer edge, so "inner" keeps just the lines between cells, and "horizontal" and
 * "vertical" also lose the lines of the other direction. In print a picture stays lower than the
 * page, and lower still right after a heading, to leave room for both on one page.
 */
export const contentRules = (borderColor: string) => `
${smallHeadingRules}
${dividerRules}
p, h1, h2, h3, h4, h5, h6 { white-space: pre-wrap; overflow-wrap: break-word; }
pre, code { font-family: "SF Mono", Menlo, Consolas, monospace; }
pre { white-space: pre-wrap; overflow-wrap: break-word; }
img { display: block; max-width: 100%; height: auto; margin: 0.85rem auto; break-inside: avoid; }
img[data-alignment="left"] { margin-left: 0; }
img[data-alignment="right"] { margin-right: 0; }
[data-type="detailsContent"] { margin-left: 1rem; }
[data-type="taskList"] { padding-inline-start: 0; list-style: none; }
[data-type="taskItem"] { display: flex; gap: 0.5em; }
table { width: 100%; margin: 1rem 0; border-collapse: collapse; table-layout: fixed; }
td, th { border: 1px solid ${borderColor}; padding: 0.45rem 0.6rem; text-align: start; vertical-align: top; }
[data-border-mode="none"] :is(td, th), [data-border-mode="outer"] :is(td, th) { border: 0; }
[data-border-mode="outer"] { border: 1px solid ${borderColor}; }
[data-border-mode="inner"], [data-border-mode="horizontal"], [data-border-mode="vertical"] { border-style: hidden; }
[data-border-mode="horizontal"] :is(td, th) { border-left: 0; border-right: 0; }
[data-border-mode="vertical"] :is(td, th) { border-top: 0; border-bottom: 0; }
:is(.editor-content, .content) :is(li, td, th) p { margin: 0; }
@media print {
  img { max-height: 95vh; object-fit: contain; }
  :is(h1, h2, h3) + img { max-height: 80vh; }
  p[data-drop-cap-lines] { break-inside: avoid; }
}
${dropCapRules}`
