/**
 * Finds elements and attribute values in raw XML text by regular expression, without building a
 * tree first.
 */
export const elements = (xml: string, name: string) =>
  xml.match(new RegExp(`<w:${name}[ >].*?</w:${name}>`, 'gs')) ?? []

export const attributeOf = (xml: string, name: string) =>
  new RegExp(` w:${name}="([^"]*)"`).exec(xml)?.[1] ?? ''

export const childValue = (xml: string, name: string) =>
  new RegExp(`<w:${name} [^>]*?w:val="([^"]*)"`).exec(xml)?.[1]
