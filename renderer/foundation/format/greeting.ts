type DayPart = {
  readonly from: number
  readonly until: number
  readonly greetings: readonly string[]
}

const dayParts: readonly DayPart[] = [
  {
    from: 5,
    until: 12,
    greetings: ['Good morning,', 'Good morning, {user}. The page is fresh', 'Up with the story,'],
  },
  {
    from: 12,
    until: 18,
    greetings: ['Good afternoon,', 'Welcome back,', 'Where were we, {user}?'],
  },
  {
    from: 18,
    until: 23,
    greetings: ['Good evening,', 'One more page, {user}?', 'Welcome back,'],
  },
  { from: 23, until: 24, greetings: ['Still awake, {user}?', 'Good night for a story,'] },
  { from: 0, until: 5, greetings: ['Still awake, {user}?', 'The quiet hours are yours,'] },
]

let chosen: string | undefined

function chooseGreeting(): string {
  const hour = new Date().getHours()
  const { greetings } = dayParts.find(({ from, until }) => from <= hour && hour < until)!
  return greetings[Math.floor(Math.random() * greetings.length)]!
}

/** The greeting of this page's life, split around the writer's name. */
export function greetingParts(userName?: string) {
  chosen ??= chooseGreeting()
  const user = userName || 'writer'
  const [before, after] = chosen.split('{user}')
  return after === undefined ? { before: `${chosen} `, user, after: '' } : { before, user, after }
}
