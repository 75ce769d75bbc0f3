import type { DocumentParts } from '../package/document-parts'
import { child, localName, type XmlElement } from '../package/xml'

/** What a content control or custom XML element holds; nothing for any other element. */
export function wrappedContent(element: XmlElement): readonly XmlElement[] | undefined {
  if (element.name === 'w:sdt') return child(element, 'w:sdtContent')?.children ?? []
  return element.name === 'w:customXml' ? element.children : undefined
}

/** The children of a name, also those inside content controls: rows and cells may be wrapped. */
export const unwrapped = (elements: readonly XmlElement[], name: string): XmlElement[] =>
  elements.flatMap(each =>
    each.name === name ? [each] : unwrapped(wrappedContent(each) ?? [], name),
  )

/** Word shows the data that a control is bound to, whatever text is stored inside it. */
export function boundText(control: XmlElement, { customXml }: DocumentParts): string | undefined {
  const binding = child(child(control, 'w:sdtPr'), 'w:dataBinding')?.attributes
  const root = customXml.get(binding?.['w:storeItemID']?.toUpperCase() ?? '')
  if (!root) return undefined
  let candidates: readonly XmlElement[] = [root]
  let found: XmlElement | undefined
  for (const step of binding?.['w:xpath']?.split('/').filter(Boolean) ?? []) {
    const [, name = '', position = '1'] = /^([^[]+)(?:\[(\d+)\])?$/.exec(step) ?? []
    found = candidates.filter(each => localName(each.name) === localName(name))[
      Number(position) - 1
    ]
    candidates = found?.children ?? []
  }
  return found?.text || undefined
}
