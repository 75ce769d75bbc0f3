/*
 * Turns the stored attributes of dividers and decorations into HTML strings, which the serializer
 * in content-html parses into elements. Both functions first look up the ornament and stop early
 * if there is none, each with its own empty result.
 */
import {
  decorationSvgMarkup,
  normalizeDecorationSize,
  resolveDecorationGeometry,
} from '@pages/foundation/ornaments/decoration-catalog'
import { renderDividerMarkup } from '@pages/foundation/ornaments/divider-markup'
import { alignedMargin, flipTransform } from '@pages/foundation/ornaments/placement'
import { getDividerColor, resolveDividerOrnament } from '@shared/content/divider'
import type { RichContentAttributes } from '@shared/content/rich-content'
import { safeStyleValue } from '@shared/content/schema/safe-style'
import { escapeHtml } from '@shared/utils/escape-html'

const DIVIDER_EXPORT_STYLE = 'display:block;width:100%;max-width:24em;height:auto;margin:1.5em auto'

/** The drawing of an ornamented divider; null for a plain rule. */
export function dividerMarkupOf(
  attributes: RichContentAttributes,
  style = DIVIDER_EXPORT_STYLE,
): string | null {
  const ornament = resolveDividerOrnament(attributes)
  const colors = {
    color: getDividerColor(attributes.dividerColor),
    markColor: getDividerColor(attributes.dividerMarkColor),
  }
  // Without an ornament the && passes on null, which the serializer answers with the schema's own
  // rule.
  return (
    ornament && renderDividerMarkup(ornament, { ...colors, className: 'divider-ornament', style })
  )
}

/** Empty for an ornament that the catalogue does not hold. */
export function renderDecorationHtml(attributes: RichContentAttributes): string {
  const geometry = resolveDecorationGeometry(attributes)
  // From an empty string the serializer's parser gets no child, so it puts its bare div in the
  // place of the decoration.
  if (!geometry) return ''
  const color = safeStyleValue(attributes.color)
  const transform = flipTransform(attributes)
  // A widthRatio of 0.5 gives width:50%. Colour and transform may be empty; the filter below drops
  // them, so no empty declaration is written.
  const style = [
    `width:${Math.round(geometry.widthRatio * 100)}%`,
    `aspect-ratio:${geometry.aspectRatio}`,
    `margin:${alignedMargin(attributes.alignment, '0.85rem')}`,
    color && `color:${color}`,
    transform && `transform:${transform}`,
  ]
  const size = normalizeDecorationSize(attributes.size)
  // Many reading systems don't support `aspect-ratio`, so the drawing sets the height.
  const drawing = decorationSvgMarkup(geometry.entry).replace('height:100%', 'height:auto')
  // The joined style is escaped because it stands in a quoted attribute, whereas the drawing is
  // markup and goes in as it is.
  return `<div class="manuscript-decoration" data-decoration-id="${geometry.entry.id}" data-decoration-size="${size}" style="${escapeHtml(style.filter(Boolean).join(';'))}">${drawing}</div>`
}
