/*
 * The browser's regular expressions can take practically forever on one line, and cannot be
 * interrupted. Here they only test parts that have no repetition, and no step of an expression is tried
 * twice at one position: the work grows with the length of the text, whatever is searched for.
 */

export type TextMatch = { readonly from: number; readonly to: number }

/** Passes its test, if it has one, and goes on with the first of `next` that leads to the end. */
type Step = { readonly id: number; readonly test?: RegExp; next: readonly Step[] }

/** A part of an expression: makes its steps, in front of those that follow it. */
type Part = (next: Step) => Step

const MOST_STEPS = 300

/** A look around at words that hold no group and no repetition is one test, as a character is. */
const TOKEN =
  /\(\?<?[=!](?:\\[pPu]\{[^}]*\}|\\[^1-9k]|\[(?:\\.|[^\]\\])*\]|[^()*+?{[\\])*\)|\((?:\?:|\?<[^=!>]+>|\?)?|(?:[*+?]|\{[\d,]+\})\??|\[(?:\\.|[^\]\\])*\]|\\(?:[pPu]\{[^}]*\}|u.{4}|x..|c.|.)|./gsu
const REPEATER = /^[*+?{]/
const opensGroup = (token: string) => token.startsWith('(') && !token.endsWith(')')
const UNBOUNDED = /^(?:\(\?|\\[1-9k])$/

/**
 * Finds an expression between two conditions. Throws for one that is invalid or too long, and for one
 * that refers back to a group, or looks around for more than plain words.
 */
export function compileExpression(
  source: string,
  flags: string,
  [before, after]: readonly [string, string],
) {
  const tokens = [...(source.match(TOKEN) ?? [])]
  const isBounded = !tokens.some(token => UNBOUNDED.test(token))
  if (!isBounded) throw new SyntaxError(`Cannot search for ${source}`)
  RegExp(source, flags)

  let count = 0
  const step = (next: readonly Step[], test?: string): Step => {
    if (count === MOST_STEPS) throw new RangeError(`${source} is too long`)
    return { id: count++, next, test: test ? new RegExp(test, `${flags}y`) : undefined }
  }
  const readChoice = (): Part => {
    const ways: Part[][] = [[]]
    for (let token = tokens.shift(); token && token !== ')'; token = tokens.shift()) {
      const parts = ways.at(-1)!
      const test = token
      if (token === '|') ways.push([])
      else if (REPEATER.test(token)) parts.push(repeated(parts.pop()!, token, step))
      else parts.push(opensGroup(token) ? readChoice() : next => step([next], test))
    }
    return next => step(ways.map(parts => parts.reduceRight((rest, part) => part(rest), next)))
  }
  const first = step([readChoice()(step([], after))], before)
  return (text: string) => findAll(text, first, count)
}

function repeated(part: Part, repeater: string, step: (next: readonly Step[]) => Step): Part {
  const counts =
    { '*': '0,', '+': '1,', '?': '0,1' }[repeater[0]!] ?? repeater.replace(/[{}?]/g, '')
  const [least, most = least] = counts.split(',')
  const isLazy = repeater.length > 1 && repeater.endsWith('?')
  return next => {
    const onceMoreOrOn = (more: Step) => (isLazy ? [next, more] : [more, next])
    let first = step([next])
    if (most === '') first.next = onceMoreOrOn(part(first))
    for (let n = Number(least); n < Number(most); n += 1) first = step(onceMoreOrOn(part(first)))
    for (let n = 0; n < Number(least); n += 1) first = part(first)
    return first
  }
}

function findAll(text: string, first: Step, stepCount: number): TextMatch[] {
  const tried = new Uint8Array(stepCount * (text.length + 1))
  const matches: TextMatch[] = []
  for (let from = 0; from < text.length; ) {
    const to = endOfMatch(from)
    if (to > from) {
      matches.push({ from, to })
      // what led to this match may lead to the next as well
      tried.fill(0, to * stepCount, (to + 1) * stepCount)
    }
    from = Math.max(to, from + (text.codePointAt(from)! > 0xffff ? 2 : 1))
  }
  return matches

  function endOfMatch(from: number): number {
    const open: [Step, number][] = [[first, from]]
    while (open.length > 0) {
      const [{ id, test, next }, place] = open.pop()!
      if (tried[place * stepCount + id]) continue
      tried[place * stepCount + id] = 1
      if (test) test.lastIndex = place
      if (test && !test.test(text)) continue
      const end = test?.lastIndex ?? place
      if (next.length === 0) return end
      for (let way = next.length - 1; way >= 0; way -= 1) open.push([next[way]!, end])
    }
    return from
  }
}
