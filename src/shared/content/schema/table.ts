/*
 * Defines a table, its rows and two kinds of cell, and how they map to HTML. A table holds at
 * least one row, and cells hold whole blocks. Both kinds of cell share `cellAttributes`, which
 * bounds the spans, reads the column widths and pairs a background with a text colour. The role
 * given to each node is what table commands go by.
 */
import { type Attributes, Node } from '@tiptap/core'
import { boundedSpan } from '../table-spans'
import { textAttribute } from './html-attribute'
import { safeStyleValue } from './safe-style'

/** By these the table commands of the editor framework know a table and its parts. */
const TABLE_ROLES: Readonly<Record<string, string>> = {
  table: 'table',
  tableRow: 'row',
  tableCell: 'cell',
  tableHeader: 'header_cell',
}

/**
 * `isolating`, here and on the cells, keeps edits at an edge, such as deleting backwards, from
 * reaching across it.
 */
export const Table = Node.create({
  name: 'table',
  group: 'block',
  content: 'tableRow+',
  isolating: true,

  addAttributes() {
    return {
      ...textAttribute('borderMode', 'data-border-mode'),
      ...textAttribute('borderStyle', 'data-border-style'),
      ...textAttribute('borderColor', 'data-border-color'),
      ...textAttribute('borderWidth', 'data-border-width'),
    }
  },

  parseHTML() {
    return [{ tag: 'table' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['table', HTMLAttributes, ['tbody', 0]]
  },

  // The framework calls this for every node in the schema, not just for tables, hence the lookup
  // by name; nodes outside the map get undefined.
  extendNodeSchema({ name }) {
    return { tableRole: TABLE_ROLES[name] }
  },
})

/**
 * A row may be empty, since cells reaching down from above by `rowspan` can cover all of it.
 */
export const TableRow = Node.create({
  name: 'tableRow',
  content: '(tableCell | tableHeader)*',

  parseHTML() {
    return [{ tag: 'tr' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['tr', HTMLAttributes, 0]
  },
})

export const TableCell = Node.create({
  name: 'tableCell',
  content: 'block+',
  isolating: true,
  addAttributes: cellAttributes,

  parseHTML() {
    return [{ tag: 'td' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['td', HTMLAttributes, 0]
  },
})

export const TableHeader = Node.create({
  name: 'tableHeader',
  content: 'block+',
  isolating: true,
  addAttributes: cellAttributes,

  parseHTML() {
    return [{ tag: 'th' }]
  },

  renderHTML({ HTMLAttributes }) {
    return ['th', HTMLAttributes, 0]
  },
})

/**
 * `#ffeeaa` and `rgb(...)` match; `rgba(...)`, `#fff` and colour names do not, and such cells keep
 * the text colour they inherit.
 */
const OPAQUE_COLOR = /^(?:#[\da-f]{6}$|rgb\()/i

/** Whatever the theme, and on paper. `blocks.css` writes on highlights and folds in the same way. */
const blackOrWhiteOn = (color: string) => `oklch(from ${color} clamp(0, (0.65 - l) * 1000, 1) 0 0)`

function cellAttributes(): Attributes {
  return {
    colspan: {
      default: 1,
      // A missing, zero or unreadable span becomes 1, and '500' becomes 64, the most that
      // `boundedSpan` allows for columns.
      parseHTML: element => boundedSpan('colspan', element.getAttribute('colspan')),
    },
    rowspan: {
      default: 1,
      parseHTML: element => boundedSpan('rowspan', element.getAttribute('rowspan')),
    },
    colwidth: {
      default: null,
      parseHTML: element => readWidths(element.getAttribute('colwidth')),
      renderHTML: ({ colwidth }) => (Array.isArray(colwidth) ? { colwidth: colwidth.join() } : {}),
    },
    cellBackground: {
      default: null,
      parseHTML: element => element.style.backgroundColor || null,
      renderHTML: ({ cellBackground }) => {
        const safe = safeStyleValue(cellBackground)
        if (!safe) return {}
        // The factor of 1000 turns the lightness into a switch: 0.9 gives -250, clamped to 0 for
        // black, and 0.4 gives 250, clamped to 1 for white.
        const ink = OPAQUE_COLOR.test(safe) ? `; color: ${blackOrWhiteOn(safe)}` : ''
        return { style: `background-color: ${safe}${ink}` }
      },
    },
  }
}

/**
 * An unreadable width becomes 0 instead of being dropped, so the later ones keep their columns:
 * '120,,80' gives 120, 0 and 80.
 */
function readWidths(text: string | null): number[] | null {
  return text ? text.split(',').map(width => Number.parseInt(width, 10) || 0) : null
}
