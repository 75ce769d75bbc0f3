import { boundedSpan } from '@shared/content/table-spans'

export function readTables(page: Document): void {
  freeCaptions(page)
  alignCells(page)
  fillRows(page)
}

/** Moves captions out of their tables, since the editor's tables have none. Some programs write the caption twice. */
function freeCaptions(page: Document): void {
  for (const caption of page.querySelectorAll('table > caption')) {
    const table = caption.parentElement!
    const paragraph = page.createElement('p')
    paragraph.append(...caption.childNodes)
    caption.remove()
    if (table.previousElementSibling?.textContent !== paragraph.textContent) table.before(paragraph)
  }
}

/** Markdown aligns the cells of a column; the editor aligns the paragraphs in them. */
function alignCells(page: Document): void {
  for (const cell of page.querySelectorAll('td[align], th[align]')) {
    if (cell.querySelector('p, div, ul, ol')) continue
    const paragraph = page.createElement('p')
    paragraph.setAttribute('align', cell.getAttribute('align')!)
    paragraph.append(...cell.childNodes)
    cell.append(paragraph)
  }
}

/** Adds missing cells to the first row, such as one with a title. The schema would add them before its text. */
function fillRows(page: Document): void {
  for (const table of page.querySelectorAll('table')) {
    if (table.querySelector('[rowspan]')) continue
    const rows = [...table.rows]
    const widthOf = ({ cells }: HTMLTableRowElement) =>
      [...cells].reduce((width, { colSpan }) => width + boundedSpan('colspan', colSpan), 0)
    const width = Math.max(...rows.map(widthOf))
    for (const row of rows.filter(({ cells }) => cells.length > 0))
      for (let at = widthOf(row); at < width; at += 1)
        row.append(page.createElement(row.lastElementChild!.localName))
  }
}
