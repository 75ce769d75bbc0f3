/*
 * Turns the options of a message box into a complete HTML page that carries its own style. Each
 * button has its index in `buttons` as its value, and that number is the answer, so buttons can be
 * drawn in another order than they are numbered.
 */
import type { MessageBoxOptions } from '../types'

/** The first button stands out, and stands last, where a reader's eye ends. */
export function messageBoxDocument({ type, message, detail = '', buttons }: MessageBoxOptions) {
  // Indexes are given before the order is reversed: with Save and Cancel, Save gets value 0 and
  // the focus, yet is drawn last.
  const drawn = buttons.map(
    (text, index) =>
      `<button value="${index}"${index === 0 ? ' autofocus' : ''}>${escaped(text)}</button>`,
  )
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="color-scheme" content="light dark">
<title>${escaped(message)}</title>
<style>${STYLE}</style>
<main class="${type}" role="alertdialog" aria-labelledby="message" aria-describedby="detail">
<h1 id="message">${escaped(message)}</h1>
<p id="detail">${escaped(detail)}</p>
<footer>${drawn.reverse().join('')}</footer>
</main>`
}

/**
 * One pass over the text, so the ampersands it writes are not escaped again: `a < b` becomes `a
 * &#60; b`.
 */
const escaped = (text: string) =>
  text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`)

/**
 * `light-dark` follows the `color-scheme` that the document declares; without that declaration the
 * first, light colour of each pair would apply.
 */
const STYLE = `
:root {
  --paper: light-dark(#faf8f3, #24262b);
  --ink: light-dark(#2c2721, #f0ece4);
  --quiet: light-dark(#6a6258, #b3ada3);
  --line: light-dark(#8d877d, #7d7a75);
  --main: light-dark(#8f2a1c, #f08a74);
  --on-main: light-dark(#fff, #1b1210);
}
body { margin: 0; background: var(--paper); color: var(--ink); font: 14px/20px system-ui, sans-serif; }
main { padding: 24px; }
h1 { margin: 0 0 8px; font-size: 16px; line-height: 24px; font-weight: 600; }
p { margin: 0 0 24px; color: var(--quiet); white-space: pre-wrap; overflow-wrap: anywhere; }
p { max-height: 50vh; min-height: 0; overflow: auto; }
footer { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 8px; }
button {
  min-height: 32px; padding: 0 16px; border: 1px solid var(--line); border-radius: 8px;
  background: none; color: inherit; font: inherit; font-weight: 600;
}
button[value='0'] { border-color: transparent; background: var(--main); color: var(--on-main); }
button:hover { filter: brightness(1.08); }
button:focus-visible { outline: 2px solid #4377c8; outline-offset: 2px; }`
