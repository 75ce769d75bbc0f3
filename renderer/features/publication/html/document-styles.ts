import { contentRules } from './shared-rules'

/** One segment or concept as a web page. */
export const DOCUMENT_PAGE_CSS = `
:root { color-scheme: light; }
body { margin: 0; padding: 2rem 1.25rem 3rem; background: #f7f7f8; color: #171717; font-family: "Iowan Old Style", "Palatino Linotype", Palatino, "Book Antiqua", Georgia, serif; line-height: 1.65; }
.document { max-width: 860px; margin: 0 auto; padding: 2rem; border: 1px solid #e8e8ea; border-radius: 14px; background: #ffffff; box-shadow: 0 2px 12px #0000000d; }
h1 { margin: 0; font-size: 2rem; line-height: 1.2; }
h2 { margin: 2rem 0 0.75rem; font-size: 1.15rem; }
.meta { margin-top: 0.85rem; color: #53565f; font-size: 0.92rem; }
.meta-list { display: flex; flex-wrap: wrap; gap: 0.5rem; padding: 0; list-style: none; }
.meta-pill { padding: 0.1rem 0.7rem; border: 1px solid #d9dce2; border-radius: 999px; background: #f8fafc; font-size: 0.82rem; }
.editor-content p { margin: 1rem 0; }
.editor-content .indent-first-line { text-indent: 1.5em; }
.editor-content :is(h1, h2, h3, h4, h5, h6) { margin: 1.6rem 0 0.4rem; }
.editor-content > :first-child { margin-top: 0; }
ul, ol { padding-inline-start: 1.45rem; }
blockquote { margin: 1rem 0; padding: 0.1rem 1rem; border-inline-start: 3px solid #cbd5e1; background: #f8fafc; }
code { background: #f3f4f6; }
pre { padding: 1rem; background: #111827; color: #f8fafc; font-size: 0.9rem; }
pre code { background: none; }
a { color: #0f4fce; }
hr { border: 0; border-top: 1px solid #e5e7eb; }
th { background: #f8fafc; font-weight: 600; }
img { border-radius: 6px; }
.relationship-list { padding-left: 1.2rem; }
.relationship-list li { margin: 0.45rem 0; }
${contentRules('#d1d5db')}`

/** The same on paper. */
export const DOCUMENT_PRINT_CSS = `
@page { size: A4; margin: 2.5cm 2.2cm; }
html, body { margin: 0; padding: 0; background: #ffffff; color: #111111; font-family: serif; font-size: 12pt; line-height: 1.45; print-color-adjust: exact; }
.document { padding: 0 1px; } /* what touches the margin loses its border when printed */
h1 { margin: 0 0 0.6cm; font-size: 18pt; line-height: 1.25; }
h2 { margin: 0.9cm 0 0.35cm; font-size: 13pt; line-height: 1.3; }
h1, h2, h3, h4, h5, h6 { break-after: avoid; }
.meta { margin: 0 0 0.9cm; color: #333333; font-size: 10.5pt; }
.meta p { margin: 0.08cm 0; }
.content p { margin: 0.45cm 0; }
.content .indent-first-line { text-indent: 1.5em; }
.content :is(h1, h2, h3) { margin-top: 0.65cm; margin-bottom: 0.25cm; line-height: 1.25; }
.content > :first-child { margin-top: 0; }
.content :is(ul, ol) { margin-block: 0 0.45cm; margin-inline-start: 0.8cm; padding: 0; }
.content li { margin: 0.12cm 0; }
.content blockquote { margin: 0.45cm 0; padding-inline-start: 0.45cm; border-inline-start: 1px solid #999999; }
.content :is(pre, code) { font-size: 10.5pt; }
.content pre { margin: 0.45cm 0; padding: 0.3cm 0.35cm; border: 1px solid #c7c7c7; }
.content summary { font-weight: 700; list-style: none; }
.content hr { margin: 0.6cm auto; border: 0; border-top: 1px solid #c7c7c7; }
.content img { clear: both; margin: 0.3cm auto; }
.content img[data-alignment="left"] { float: left; clear: none; margin: 0.3cm 0.45cm 0.3cm 0; }
.content img[data-alignment="right"] { float: right; clear: none; margin: 0.3cm 0 0.3cm 0.45cm; }
/* where 8rem don't fit beside a picture, the words begin below it; they would be cut into pieces */
.content img:is([data-alignment="left"], [data-alignment="right"]) + :is(h1, h2, h3, ul, ol, blockquote, p:not(.indent-first-line, [data-drop-cap-lines]))::before { content: ""; display: table; width: 8rem; }
.relationships { margin: 0; padding-left: 0.8cm; }
.relationships li { margin: 0.2cm 0; }
${contentRules('#b5b5b5')}`
