import { seededRandom } from '../../paper.mjs'

let random = seededRandom(0)

/** Restarts the random sequence, so that a picture depends on its name and on no other picture. */
export function seedWith(name) {
  const hash = (sum, letter) => Math.imul(sum ^ letter.charCodeAt(0), 16777619)
  random = seededRandom([...name].reduce(hash, 2166136261))
}

export const between = (low, high) => low + random() * (high - low)
export const jitter = reach => between(-reach, reach)
export const chance = probability => random() < probability
export const pick = (...choices) => choices[Math.floor(random() * choices.length)]
export const times = (count, make) => Array.from({ length: count }, (_, index) => make(index))

/** Calls `make(value, index)` for `count` evenly spaced values, both ends included. */
export const spread = (count, from, to, make) =>
  times(count, index => make(from + (to - from) * (count > 1 ? index / (count - 1) : 0.5), index))
