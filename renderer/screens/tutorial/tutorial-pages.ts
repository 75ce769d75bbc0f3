const FOLDER = '../../../packages/content/help/tutorial/'

const media = import.meta.glob<string>('../../../packages/content/help/tutorial/*.{webm,webp}', {
  eager: true,
  query: '?url',
  import: 'default',
})

const urlOf = (file: string) => media[FOLDER + file] ?? ''

/** `title` and `description` are texts of `tutorial.pages`, `initial` and `final` stills of the film. */
const page = <const Id extends string, const At extends number>(id: Id, at: At) => ({
  id,
  title: `tutorial.pages.${at}.title` as const,
  description: `tutorial.pages.${at}.description` as const,
  webm: urlOf(`${id}.webm`),
  initial: urlOf(`${id}-initial.webp`),
  final: urlOf(`${id}-final.webp`),
})

/** What a writer does on the way to a first book, one page each. */
export const tutorialPages = [
  page('welcome', 0),
  page('scene', 1),
  page('characters', 2),
  page('connections', 3),
  page('history', 4),
  page('organize', 5),
  page('manuscript', 6),
  page('export', 7),
] as const

export type TutorialPage = (typeof tutorialPages)[number]
