import { pickMostContrastingColor } from '@themes/color/contrast'

const GOLDEN_ANGLE = 137.508
const INKS = ['#f6ead0', '#26211a'] as const

/** Stands in for a colour that was never chosen. Books with neighbouring ids differ most. */
export const hueOfBook = (id: number) => Math.round((id * GOLDEN_ANGLE + 80) % 360)

export const clothColor = (color: string | null | undefined, hue: number) =>
  color || `hsl(${hue} 34% 30%)`

type Colored = { readonly color: string | null; readonly spine_text_color: string | null }

/** The writer's own choice, else the ink that reads best on the cloth. */
export const titleColorOfBook = ({ color, spine_text_color }: Colored) =>
  spine_text_color || (color ? pickMostContrastingColor(color, INKS) : INKS[0])
