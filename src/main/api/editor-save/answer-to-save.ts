import { isDeepStrictEqual } from 'node:util'

/**
 * Leaves out the stored text where it is the one that the page has sent: a chapter that comes back takes
 * the page longer than a key may wait.
 */
export function answerToSave<Saved extends { readonly description: unknown }>(
  saved: Saved,
  sent: unknown,
): Saved {
  return isDeepStrictEqual(saved.description, sent) ? { ...saved, description: undefined } : saved
}
