/**
 * Writes the rules of a copied style sheet into the elements, before their own style. ProseMirror writes them after it:
 * where Word's standard paragraph is justified, lines in the middle or at the right would be lost.
 * @workaround prosemirror-view 1.44.4
 */
export function applyStyleSheet(page: Document): void {
  const sheets = page.querySelectorAll('style')
  if (sheets.length === 0) return
  // LibreOffice writes the alignment of a single paragraph there, and means it
  for (const aligned of page.querySelectorAll<HTMLElement>('[align]'))
    aligned.style.textAlign ||= aligned.getAttribute('align')!
  const rules = [...page.styleSheets].flatMap(({ cssRules }) => [...cssRules])
  for (const rule of rules.reverse()) {
    if (!(rule instanceof CSSStyleRule)) continue
    for (const { style } of page.querySelectorAll<HTMLElement>(rule.selectorText))
      style.cssText = rule.style.cssText + style.cssText
  }
  for (const sheet of sheets) sheet.remove()
}
