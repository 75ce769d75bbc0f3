/**
 * Whether the red, green and blue of a colour are a grey close to black or white. Text of web pages and word processors
 * has one without its writer's choice, and one of them is invisible in any theme.
 */
export function isPlain(channels: readonly number[]): boolean {
  const [least, most] = [Math.min(...channels), Math.max(...channels)]
  return most - least <= 40 && (most <= 110 || least >= 190)
}
