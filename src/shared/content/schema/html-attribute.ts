import type { Attribute } from '@tiptap/core'

/** What the rules below read of an element: these files know no browser. */
export type HtmlElement = {
  readonly textContent: string | null
  readonly style: Readonly<
    Record<'backgroundColor' | 'borderTopColor' | 'color' | 'cssFloat' | 'width', string>
  >
  getAttribute(name: string): string | null
}

/**
 * How one attribute of a node or mark is written to HTML and read back. Attributes that are not set
 * leave no trace in the HTML.
 */
type HtmlAttribute<Value> = {
  readonly read: (text: string | null) => Value | null
  readonly write?: (value: Value) => string
  readonly default?: Value | null
}

const htmlAttribute =
  <Value>({ read, write = String, default: initial = null }: HtmlAttribute<Value>) =>
  (name: string, htmlName: string): Record<string, Partial<Attribute>> => ({
    [name]: {
      default: initial,
      parseHTML: element => read(element.getAttribute(htmlName)) ?? initial,
      renderHTML: ({ [name]: value }) =>
        value === null || value === undefined || value === false
          ? {}
          : { [htmlName]: write(value) },
    },
  })

export const textAttribute = htmlAttribute<string>({ read: text => text })

export const numberAttribute = htmlAttribute<number>({ read: finiteNumber })

export const idAttribute = htmlAttribute<number>({ read: wholeNumber })

/** Only the value true is written. */
export const flagAttribute = htmlAttribute<boolean>({
  read: text => text === 'true',
  default: false,
})

export function wholeNumber(text: string | null): number | null {
  const number = Number.parseInt(text ?? '', 10)
  return Number.isFinite(number) ? number : null
}

function finiteNumber(text: string | null): number | null {
  const number = Number.parseFloat(text ?? '')
  return Number.isFinite(number) ? number : null
}
