/** The one colour that no theme turns red; removed words have none, as each of the others is green somewhere. */
export const ADDED_COLOR = 'var(--colour-4)'
export const REMOVED_COLOR = 'var(--muted-foreground)'

export const netColor = (netWords: number) =>
  netWords < 0 ? 'var(--destructive)' : 'var(--primary)'

/** Chart colours are too pale for text in some themes, so they are mixed with the surface's text colour. */
export const inkOf = (color: string, text = 'var(--foreground)') => ({
  color: `color-mix(in oklab, ${color} 40%, ${text})`,
})
