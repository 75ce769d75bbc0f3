/*
 * Reads the style sheet into a map of styles by id, along with the document defaults and the fonts
 * of the theme. Theme fonts are read first because the layers of the styles and of the defaults
 * are resolved against them. A style holds just its own formatting here; what it inherits is found
 * later by walking its chain of bases.
 */
import {
  child,
  childrenNamed,
  childValue,
  descendants,
  type MaybeElement,
  toBoolean,
  type XmlElement,
} from '../package/xml'
import { type Layer, readLayer, type ThemeFonts } from './properties'

/**
 * The element is kept beside the layer, because table properties and conditional formats are read
 * from it later.
 */
export type Style = Layer &
  Readonly<{ id: string; type: string; name: string; basedOn?: string; element: XmlElement }>

export type StyleSheet = Readonly<{
  byId: ReadonlyMap<string, Style>
  defaults: Layer
  defaultParagraphStyle?: string
  defaultTableStyle?: string
  themeFonts: ThemeFonts
}>

export function readStyleSheet(root: MaybeElement, theme: MaybeElement): StyleSheet {
  const themeFonts = readThemeFonts(theme)
  const styles = childrenNamed(root, 'w:style').map(element => ({
    ...readLayer(child(element, 'w:pPr'), child(element, 'w:rPr'), themeFonts),
    id: element.attributes['w:styleId'] ?? '',
    type: element.attributes['w:type'] ?? 'paragraph',
    name: childValue(element, 'w:name') ?? '',
    basedOn: childValue(element, 'w:basedOn'),
    element,
  }))
  const defaults = child(root, 'w:docDefaults')
  // The first style of the type that is marked as default counts, even if others are marked too.
  const defaultOf = (type: string) =>
    styles.find(style => style.type === type && toBoolean(style.element.attributes['w:default']))
      ?.id
  return {
    byId: new Map(styles.map(style => [style.id, style])),
    defaults: readLayer(
      child(child(defaults, 'w:pPrDefault'), 'w:pPr'),
      child(child(defaults, 'w:rPrDefault'), 'w:rPr'),
      themeFonts,
    ),
    defaultParagraphStyle: defaultOf('paragraph'),
    defaultTableStyle: defaultOf('table'),
    themeFonts,
  }
}

/** From the farthest base to the style itself. A loop of bases ends where it closes. */
export function styleChain({ byId }: StyleSheet, id: string | undefined): Style[] {
  const chain: Style[] = []
  // Putting each base in front gives the order for layering: if A is based on B and B on C, the
  // chain is C, B, A. A style based on itself gives a chain of one, and an unknown id an empty
  // chain.
  for (
    let style = byId.get(id ?? '');
    style && !chain.includes(style);
    style = byId.get(style.basedOn ?? '')
  ) {
    chain.unshift(style)
  }
  return chain
}

export const paragraphStyleOf = (properties: MaybeElement, styles: StyleSheet) =>
  childValue(properties, 'w:pStyle') ?? styles.defaultParagraphStyle

/**
 * Two slots share the Latin font. Joined with the rank they make keys such as `majorHAnsi` or
 * `minorBidi`.
 */
const THEME_SLOTS = { Ascii: 'a:latin', HAnsi: 'a:latin', EastAsia: 'a:ea', Bidi: 'a:cs' }

function readThemeFonts(theme: MaybeElement): ThemeFonts {
  const fonts = new Map<string, string>()
  for (const rank of ['major', 'minor']) {
    const [scheme] = theme ? descendants(theme, `a:${rank}Font`) : []
    for (const [slot, name] of Object.entries(THEME_SLOTS)) {
      const typeface = child(scheme, name)?.attributes.typeface
      // An empty typeface is left out, so a lookup finds nothing instead of a font without a name.
      if (typeface) fonts.set(`${rank}${slot}`, typeface)
    }
  }
  return fonts
}
