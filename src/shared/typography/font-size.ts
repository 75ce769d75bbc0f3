const FONT_UNIT_TO_PX: Readonly<Record<string, number>> = { px: 1, pt: 96 / 72, em: 16, rem: 16 }

/** A stored CSS font size in pixels. An em is always 16, whatever surrounds it. */
export function fontSizeToPx(value: unknown): number | undefined {
  const match = typeof value === 'string' && /^(\d+(?:\.\d+)?)(px|pt|r?em)?$/.exec(value.trim())
  if (!match) return undefined
  return Number(match[1]) * FONT_UNIT_TO_PX[match[2] ?? 'px']! || undefined
}
