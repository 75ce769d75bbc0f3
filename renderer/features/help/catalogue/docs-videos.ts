/**
 * `id` names the video's files and its text in `navigation.docsVideoLabels`; `section` is the heading
 * under whose text it stands.
 */
const video = <const Id extends string>(id: Id, section: string) => ({ id, section })

/**
 * Keyed by the slug of the page. The entry for "workspace/notes" asks for `notes.mp4` and
 * `notes.webp` and puts them below the heading with the id "leave-yourself-a-useful-question".
 * That id is made from the heading's words, so a reworded heading needs a change here too;
 * `help-content.test.ts` compares them. The table has no type annotation, because one with plain
 * strings would lose the literal ids that the types below are drawn from.
 */
const videos = {
  'getting-started/finding-your-way': video('navigation', 'the-primary-sidebar-changes'),
  'getting-started/your-first-project': video('project', 'create-your-first-story'),
  'getting-started/keyboard-shortcuts': video('shortcuts', 'navigate-the-desktop-workspace'),
  'writing/segments/overview': video('segment', 'write-the-first-scene'),
  'writing/segments/folders': video('folder', 'create-folder'),
  'writing/segments/sidebar': video('scene-context', 'segment---concept---connections'),
  'writing/segments/scenes': video('scenes', 'write-in-scenes'),
  'writing/editor/setup': video('appearance', 'start-with-the-text'),
  'writing/editor/focus-mode': video('focus', 'try-one-change-then-return'),
  'writing/editor/mentions': video('mention', 'mention-the-pilot-in-the-scene'),
  'writing/editor/formatting': video('formatting', 'select-a-little-text'),
  'writing/manuscripts/assembling': video('assembly', 'make-a-first-draft'),
  'writing/manuscripts/reading': video('reading', 'open-the-reader'),
  'writing/manuscripts/exporting': video('pdf', 'choose-a-format'),
  'worldbuilding/concepts/overview': video('concept', 'first-concept'),
  'worldbuilding/concepts/places': video('places', 'creating-a-second-concept'),
  'worldbuilding/concepts/sidebar': video('concept-context', 'give-details-to-the-pilot'),
  'worldbuilding/concepts/relationships': video(
    'relationship',
    'try-a-concept-to-concept-connection',
  ),
  'worldbuilding/maps/creating-a-map': video('map', 'make-a-small-working-map'),
  'worldbuilding/maps/markers': video('map-pin', 'place-the-crown'),
  'worldbuilding/timelines/events': video('chronology', 'give-a-concept-a-date'),
  'workspace/notes': video('notes', 'leave-yourself-a-useful-question'),
  'workspace/backups': video('backups', 'check-database-backups'),
  'workspace/tags': video('tags', 'give-the-material-a-useful-label'),
  'workspace/themes': video('themes', 'choose-the-surrounding-light'),
}

/**
 * The union of all entry types. Each keeps its own literal `id`, while `section` is any string.
 */
type DocsPageVideo = (typeof videos)[keyof typeof videos]

/**
 * Grows with the table: a new entry adds its id here without further work.
 */
export type DocsVideoId = DocsPageVideo['id']

/** By slug; no page has more than one. */
export const docsPageVideos: Readonly<Partial<Record<string, DocsPageVideo>>> = videos
