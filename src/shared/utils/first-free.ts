/** The name itself, or the first of its numbered forms that is free: `numbered(2)`, `numbered(3)`, … */
export function firstFree(
  name: string,
  isTaken: (name: string) => boolean,
  numbered: (number: number) => string,
): string {
  let candidate = name
  for (let number = 2; isTaken(candidate); number += 1) candidate = numbered(number)
  return candidate
}
