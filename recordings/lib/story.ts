/*
 * Fills a fresh project through the page's own `window.api`, one named part at a time. The ids of
 * what is made gather in one record by name, and later parts look them up there, so the blocks
 * have to run in this order. A part does not bring along those it builds on: whoever lists
 * 'habitation' must list 'pilot' and 'city' too, and folders, viewpoint, tag and manuscript need
 * the chapters. What comes back is plain data, since it has to cross from the page to the
 * recording process.
 */
import '@pages/foundation/data/window-api'
import type { Page } from 'playwright-core'

/** Parts of the example that the help pages follow. Each film names those that are there when it begins. */
export type StoryPart =
  | 'pilot' // Rook, described in two sentences
  | 'details' // his type, alias and occupation
  | 'city' // Emberhaven, with its type
  | 'habitation' // Rook lives in Emberhaven
  | 'chapters' // two segments
  | 'folders' // they lie in a folder that also has one for old versions
  | 'viewpoint' // the first chapter is told by Rook
  | 'notes'
  | 'tag'
  | 'dates' // two events, the second counted from the first
  | 'map'
  | 'manuscript'

/**
 * The order counts: the first chapter is the one that gets the viewpoint. The names are also keys
 * of `ids`, and 'Nine Bells' is written out again in the notes, the tag and several films, so a
 * new name has to be changed there as well.
 */
export const CHAPTERS = [
  {
    name: 'Nine Bells',
    text: [
      'Rook smelt the fog before anyone else in Emberhaven could see it.',
      'He stood at the end of the pier with one hand on the cold bell, and called it in by its name. It came slowly, the way an old dog comes, and lay down over the harbour.',
      '“You are late,” said Rook.',
    ],
  },
  {
    name: 'The Ship That Answered',
    text: [
      'At midnight a bell answered his from the open water.',
      'No ship was due. Rook rang again, twice this time, and counted. Two strokes came back, and then a third that he had not rung.',
    ],
  },
] as const

const CALLER =
  'A harbour pilot who can call the fog. He brings ships in that would rather not be seen, and never asks what they carry.'

/** The project of the help pages, by the page's own requests. The program shows it from its next start on. */
export const writeStory = (page: Page, parts: readonly StoryPart[]) =>
  page.evaluate(
    async ({ parts, chapters, caller }) => {
      // This function runs inside the page, where the constants of this module do not exist. Texts
      // and parts therefore come in through the argument, which must be serializable.
      const { api } = window
      const has = (part: StoryPart) => parts.includes(part)
      const paragraphs = (texts: readonly string[]) =>
        ({
          type: 'doc',
          content: texts.map(text => ({ type: 'paragraph', content: [{ type: 'text', text }] })),
        }) as never

      const { id: projectId, uuid } = await api.createProject(null)
      await api.updateProject({
        id: projectId,
        name: 'The Fog Pilot',
        feature_flags: { map: has('map'), timeline: has('dates') },
      })
      // Storage holds strings, hence the conversion of the numeric id.
      localStorage.setItem('currentProjectId', String(projectId))
      // One record for types, concepts, segments, the manuscript and the map, so a name may stand
      // for one thing only. A concept called 'City' would overwrite the id of the type.
      const ids: Record<string, number> = {}

      const makeConcept = async (name: string, type: string | null, text?: string) => {
        // A type is created at its first use and found in `ids` after that: the two events share
        // one 'Event' type.
        if (type) ids[type] ??= (await api.createConceptType(projectId, type)).id
        const { id } = await api.createConcept(projectId, type ? ids[type] : null, name)
        if (text) await api.updateConcept(id, { description: paragraphs([text]) })
        ids[name] = id
        return id
      }
      if (has('pilot')) {
        // Without 'details' Rook has no type, and neither alias nor occupation.
        const rook = await makeConcept('Rook', has('details') ? 'Character' : null, caller)
        if (has('details')) await api.addConceptAlias(rook, 'the Fog Pilot')
        if (has('details'))
          await api.addAttribute('concept', rook, 'Occupation', 'Harbour pilot', {})
      }
      if (has('city'))
        await makeConcept('Emberhaven', 'City', 'A port of nine bells and no lighthouse.')
      if (has('habitation')) {
        const lives = await api.createRelationshipType(
          projectId,
          'Habitation',
          null,
          null,
          null,
          'lives in',
          'home of',
        )
        // Rook comes first because the first label, 'lives in', reads from him to the city, and
        // 'home of' reads back.
        await api.addConceptRelationship(ids.Rook!, ids.Emberhaven!, lives.id)
      }
      if (has('chapters'))
        for (const { name, text } of chapters) {
          const description = paragraphs(text)
          // Awaited one by one, so the segments are created in the order of the list.
          ids[name] = (await api.importSegment({ projectId, name, description })).id
        }
      if (has('folders')) {
        const folder = await api.createFolder(projectId)
        await api.updateFolder({ id: folder.id, name: 'Rook' })
        // The second folder gets the first as its parent. The chapters go into the outer one, and
        // 'Old versions' stays empty.
        const old = await api.createFolder(projectId, folder.id)
        await api.updateFolder({ id: old.id, name: 'Old versions' })
        for (const { name } of chapters) await api.moveSegmentToFolder(ids[name]!, folder.id)
      }
      if (has('viewpoint')) {
        const told = await api.createRelationshipType(
          projectId,
          'Viewpoint',
          null,
          null,
          null,
          'told by',
          'tells',
        )
        const chapter = ids[chapters[0]!.name]!
        // The segment is the source here, so 'told by' reads from the chapter to Rook.
        await api.addRelationship('segment', chapter, 'concept', ids.Rook!, told.id)
      }
      if (has('notes')) {
        // A note is first made in the project and then linked, which lets one helper serve
        // concepts and segments alike.
        const note = async (text: string, kind: 'segment' | 'concept', id: number) => {
          const { id: noteId } = await api.createNote(projectId, paragraphs([text]))
          await api.linkNoteToEntity(noteId, kind, id)
        }
        await note('Who taught him the fog’s name?', 'concept', ids.Rook!)
        await note('Let the reader hear the bell before Rook does.', 'segment', ids['Nine Bells']!)
      }
      if (has('tag')) {
        const revise = await api.createLabel({ projectId, name: 'Revise', color: '#c2703d' })
        await api.addEntityLabel({
          entityType: 'segment',
          entityId: ids['Nine Bells']!,
          labelId: revise.id,
        })
      }
      if (has('dates')) {
        for (const name of ['Thaw', 'Seed', 'High Sun', 'Harvest', 'First Fog', 'Long Night'])
          await api.createMonth({ projectId, name, daysInMonth: 30 })
        // `entries` counts from 0 and the weekdays from 1, so Bellday is 1 and Restday 5.
        for (const [at, name] of ['Bellday', 'Tideday', 'Netday', 'Fogday', 'Restday'].entries())
          await api.createWeekday({ projectId, name, number: at + 1 })
        // Both events share year and month, and differ in the day alone: 3 and 5.
        const day = { attribute_type: 'date', start_year: 1412, start_month: 5 } as const
        const bells = await makeConcept('The Night of Nine Bells', 'Event')
        await api.addAttribute('concept', bells, 'When', '', { ...day, start_day: 3 })
        const ship = await makeConcept('The Ship Arrives', 'Event')
        await api.addAttribute('concept', ship, 'Arrival', '', { ...day, start_day: 5 })
      }
      if (has('manuscript')) {
        const { id } = await api.createManuscript(projectId, 'First draft')
        const { sections } = (await api.getManuscriptById(id))!
        // A new manuscript already has its sections; the chapters go into the one of kind 'body'.
        const body = sections.find(({ kind }) => kind === 'body')!
        for (const { name } of chapters)
          await api.createManuscriptEntry({
            manuscript_id: id,
            section_id: body.id,
            entry_type: 'segment',
            segment_id: ids[name]!,
            title: name,
          })
        ids.manuscript = id
      }
      if (has('map'))
        ids.map = (await api.createMap({ project_id: projectId, name: 'Emberhaven' })).id
      return { uuid, ids, chapters: chapters.map(({ name }) => name as string) }
    },
    { parts, chapters: CHAPTERS, caller: CALLER },
  )
