import type { TextAlignment } from '@shared/typography/text-alignments'
export const SNIPPET_SIZE_PRESETS = {
  square: { width: 1254, height: 1254 },
  portrait: { width: 1080, height: 1620 },
  landscape: { width: 1620, height: 1080 },
} as const

/** Start and end, as fractions of the picture: x, y, x, y. */
export const SNIPPET_GRADIENT_DIRECTIONS = {
  'to-bottom': [0.5, 0, 0.5, 1],
  'to-top': [0.5, 1, 0.5, 0],
  'to-right': [0, 0.5, 1, 0.5],
  'to-left': [1, 0.5, 0, 0.5],
  'to-bottom-right': [0, 0, 1, 1],
  'to-bottom-left': [1, 0, 0, 1],
  'to-top-right': [0, 1, 1, 0],
  'to-top-left': [1, 1, 0, 0],
} as const

export const DECORATION_PLACEMENTS = [
  'corners',
  'top-corners',
  'bottom-corners',
  'top-bottom',
  'top',
  'bottom',
  'frame',
] as const

export const SNIPPET_TEXT_COLORS = ['#F5E9DD', '#FFFFFF', '#F1D3B3', '#1F1A17']
export const SNIPPET_BACKGROUND_COLORS = ['#6E3B43', '#526685', '#2F4F4F', '#22313F']
export const SNIPPET_GRADIENT_END_COLORS = ['#742D38', '#2F4F4F', '#111827', '#8B5A3C']
export const SNIPPET_DECORATION_COLORS = ['#F5E9DD', '#F1D3B3', '#DDB892', '#D6E0F0']

export type DecorationPlacement = (typeof DECORATION_PLACEMENTS)[number]

export const DEFAULT_SNIPPET_THEME = {
  sizePreset: 'square' as keyof typeof SNIPPET_SIZE_PRESETS,
  fontFamily: 'Georgia, Gelasio, serif',
  textAlignment: 'left' as TextAlignment,
  justifyBreakWords: false,
  textColor: '#F5E9DD',
  backgroundMode: 'solid' as 'solid' | 'gradient',
  backgroundColor: '#6E3B43',
  backgroundImageId: null as number | null,
  backgroundImageOpacity: 0.65,
  backgroundImageSize: 'cover' as 'cover' | 'contain' | 'auto',
  backgroundImagePositionX: 50,
  backgroundImagePositionY: 50,
  backgroundImageBlur: 0,
  backgroundImageZoom: 1,
  gradientType: 'linear' as 'linear' | 'radial',
  gradientDirection: 'to-bottom-right' as keyof typeof SNIPPET_GRADIENT_DIRECTIONS,
  gradientFrom: '#742D38',
  gradientTo: '#526685',
  decorationId: 'corner-vine' as string | null,
  decorationPlacement: 'corners' as DecorationPlacement,
  decorationColor: '#F5E9DD',
  decorationOpacity: 0.42,
  decorationScale: 1,
}

export type SnippetTheme = Readonly<typeof DEFAULT_SNIPPET_THEME>
