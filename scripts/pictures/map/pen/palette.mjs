/**
 * The map editor recolours every pixel in which one channel exceeds both others by more than 18.
 * `leaf`, `accent` and `water` are such key colours; all others must stay below that difference.
 */
export const leaf = '#64ff50'
export const accent = '#ff6450'
export const water = '#5a8cff'

export const ink = '#2b241c'
export const paper = '#f6efdc'
export const snow = '#fffdf6'
export const stone = '#dcd5c2'
export const rock = '#bcb4a0'
export const iron = '#86878a'
export const soot = '#5d5a5c'
export const sand = '#ecdfb0'
export const gold = '#e8da80'
export const straw = '#d8c98c'
export const wood = '#bbac82'
export const bark = '#8a7b5c'

export function darker(color, factor = 0.8) {
  const bytes = color.match(/\w\w/g).map(byte => Math.round(Number.parseInt(byte, 16) * factor))
  return `#${bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')}`
}

/** What the key colours become until the writer chooses others. */
export const defaultTints = { green: '#93a866', red: '#bf6f4e', blue: '#93bccb' }

/** Put one of these anywhere in a drawing to change a default tint; the last one wins. */
const tint = tints => ({ tints, contours: [] })
export const tints = {
  slate: tint({ red: '#74839b' }),
  crimson: tint({ red: '#a8433f' }),
  violet: tint({ red: '#8d70a8' }),
  teal: tint({ red: '#62a39b' }),
  ochre: tint({ red: '#dcab55' }),
  thatch: tint({ red: '#c4a265' }),
  rust: tint({ red: '#96684a' }),
  rose: tint({ red: '#d9909b' }),
  moss: tint({ red: '#84a067' }),
  fire: tint({ red: '#e5803c' }),
  ice: tint({ red: '#b4d6e2' }),
  pine: tint({ green: '#6f9168' }),
  jungle: tint({ green: '#6ba05e' }),
  autumn: tint({ green: '#d09a4e' }),
  swamp: tint({ green: '#7f8c58', blue: '#92a88f' }),
  crag: tint({ green: '#5c5347' }),
}
