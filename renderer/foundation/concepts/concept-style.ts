import { resolveConceptColor } from '@shared/colors/hex-color'
import type { CSSProperties } from 'react'
import { useThemeTokenValue } from '../kit/watch/theme-changes'
import { cssColorToHex, readableSidebarColor } from '../themes/page-colors'

type Color = string | null | undefined

export type SurfaceToken = 'background' | 'secondary-sidebar' | 'popover'

/** The hex colour of a theme surface, for the functions below. Re-renders when the theme changes. */
export const useSurface = (token: SurfaceToken): string => cssColorToHex(useThemeTokenValue(token))

/** Cached: a list of thousands of concepts has few colours, and each search takes up to 100 steps. */
const readableColors = new Map<string, string | undefined>()

/** A colour that the writer chose, in a shade that can be read on the surface. */
export function colorForSurface(color: Color, surface: string): string | undefined {
  const key = `${color} ${surface}`
  if (!readableColors.has(key)) {
    readableColors.set(key, readableSidebarColor(color, { sidebarBackground: surface }))
  }
  return readableColors.get(key)
}

/** The style of a concept's name. With a colour of its own, it fades from its type's colour into that. */
export function conceptColorStyle(color: Color, typeColor: Color, surface: string): CSSProperties {
  const resolved = colorForSurface(resolveConceptColor(color, typeColor), surface)
  const typeOnly = colorForSurface(typeColor, surface)
  if (!resolved || !typeOnly || resolved === typeOnly) return { color: resolved }
  return {
    color: resolved,
    backgroundImage: `linear-gradient(90deg, ${typeOnly} 0%, ${resolved} 65%, ${resolved} 100%)`,
    backgroundClip: 'text',
    WebkitBackgroundClip: 'text',
    WebkitTextFillColor: 'var(--concept-text-fill, currentColor)',
  }
}
