export type Between = (least: number, most: number) => number

/** Random whole numbers, both ends included; the same for the same seed. */
export function seededIntegers(seed: number): Between {
  let state = seed
  return (least, most) => {
    state = (state * 48_271) % 2_147_483_647
    return least + Math.floor((state / 2_147_483_647) * (most - least + 1))
  }
}
