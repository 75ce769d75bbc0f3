/** The numbers from 1 to `last`, without those in `gaps`. */
export const upTo = (last, gaps = []) =>
  Array.from({ length: last }, (_, index) => index + 1).filter(number => !gaps.includes(number))

/** Recipes named `prefix-NN`; `recipeAt(index)` returns `[label, draw]`. Equal labels are counted. */
export function numbered(prefix, numbers, recipeAt) {
  const names = numbers.map(number => `${prefix}-${String(number).padStart(2, '0')}`)
  return counted(names, recipeAt)
}

export function counted(names, recipeAt) {
  const recipes = names.map((_, index) => recipeAt(index))
  const entries = recipes.map(([label, draw], index) => {
    const namesakes = recipes.filter(([other]) => other === label)
    const place = namesakes.indexOf(recipes[index]) + 1
    return [names[index], [namesakes.length > 1 ? `${label} ${place}` : label, draw]]
  })
  return Object.fromEntries(entries)
}

/** Recipes named `prefix-01` and so on, one for each item of the list. */
export const series = (prefix, recipes, numbers = upTo(recipes.length)) =>
  numbered(prefix, numbers, index => recipes[index])
