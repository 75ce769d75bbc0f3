/** In px; the lean in degrees, clockwise about the middle of the bottom edge. */
export type BookShape = { readonly width: number; readonly height: number; readonly lean: number }

/** The box around a leaning book, and where in it the book would stand upright. */
export function leaningBox({ width, height, lean }: BookShape) {
  const angle = (lean * Math.PI) / 180
  const [sine, cosine] = [Math.abs(Math.sin(angle)), Math.cos(angle)]
  return {
    width: width * cosine + height * sine,
    height: height * cosine + width * sine,
    left: (width * (cosine - 1)) / 2 + (lean < 0 ? height * sine : 0),
    bottom: (width * sine) / 2,
  }
}
